#include "game/content/ObjectPool.h"

#include <algorithm>

#include "engine/core/SceneObject.h"

namespace game {

using engine::SceneObject;

void PooledObject::OnDestroyed() {
    if (pool) pool->Disown(*this);
}

bool ObjectPool::Initialize(int poolSize, std::shared_ptr<const engine::Template> poolPrefab) {
    mPoolPrefab = std::move(poolPrefab);
    if (!mPoolPrefab) return false;
    if (poolSize > 0) {
        mLimitSize = static_cast<std::size_t>(poolSize);
        AddObject(poolSize);
    }
    return true;
}

PooledObject* ObjectPool::CreateInstance() {
    if (!mPoolPrefab || IsDestroyed()) return nullptr;
    SceneObject& object = mPoolPrefab->Create(&Object());
    if (IsDestroyed()) {  // the new object's hooks may destroy the pool
        object.Destroy();
        return nullptr;
    }
    object.SetLocalScale({1, 1, 1});
    object.SetLocalPosition({});
    PooledObject& member = object.GetOrAddComponent<PooledObject>();
    if (!member.IsDestroyed()) {  // its own hooks may destroy it
        member.pool = this;
        Enlist(member, false);
    }
    return &member;
}

PooledObject* ObjectPool::TakeIdle() {
    while (!mIdle.empty()) {
        PooledObject& member = *mIdle.back();
        if (!member.IsDestroyed()) {
            Relist(member, false);
            return &member;
        }
        Disown(member);
    }
    return nullptr;
}

void ObjectPool::AddObject(int count) {
    for (int i = 0; i < count; ++i) {
        PooledObject* member = CreateInstance();
        if (!member) return;
        member->Object().SetActive(false);
        if (member->pool == this) Relist(*member, true);
    }
}

SceneObject* ObjectPool::GetObject() {
    PooledObject* member = TakeIdle();
    if (!member) member = CreateInstance();
    if (!member) return nullptr;
    member->Object().SetActive(true);
    return &member->Object();
}

void ObjectPool::ReturnObject(SceneObject& object) {
    PooledObject* member = object.GetComponent<PooledObject>();
    if (!member || !member->pool) return object.Destroy();
    member->pool->TakeBack(*member);
}

void ObjectPool::TakeBack(PooledObject& member) {
    if (member.mIsIdle || member.mIsReturning || member.IsDestroyed()) return;
    SceneObject& object = member.Object();
    if (mIdle.size() >= mLimitSize || IsDestroyed()) {
        Disown(member);
        return object.Destroy();
    }
    // The object's hooks may do anything, but the pool gives it to nobody before they are over.
    member.mIsReturning = true;
    if (object.Parent() != &Object()) object.SetParent(&Object());
    object.SetActive(false);
    object.EndLife();
    object.SetLocalScale({1, 1, 1});
    object.SetLocalRotation({});
    object.SetLocalPosition({});
    member.mIsReturning = false;
    if (member.pool == this) Relist(member, true);
}

void ObjectPool::Reset() {
    for (PooledObject* member : std::vector(mUsed)) {
        if (member->pool == this) TakeBack(*member);
    }
}

void ObjectPool::Clear(bool removePrefab) {
    for (std::vector<PooledObject*>* list : {&mUsed, &mIdle}) {
        while (!list->empty()) {
            PooledObject& member = *list->back();
            Disown(member);
            member.Object().Destroy();
        }
    }
    if (removePrefab) mPoolPrefab = nullptr;
}

void ObjectPool::RemoveObject(SceneObject& object) {
    PooledObject* member = object.GetComponent<PooledObject>();
    if (member && member->pool == this && member->mIsIdle) Relist(*member, false);
}

void ObjectPool::OnDestroyed() {
    for (std::vector<PooledObject*>* list : {&mUsed, &mIdle}) {
        for (PooledObject* member : *list) member->pool = nullptr;
        list->clear();
    }
}

void ObjectPool::Enlist(PooledObject& member, bool isIdle) {
    member.mIsIdle = isIdle;
    std::vector<PooledObject*>& list = ListOf(member);
    member.mPlace = list.size();
    list.push_back(&member);
}

void ObjectPool::Delist(PooledObject& member) {
    std::vector<PooledObject*>& list = ListOf(member);
    list[member.mPlace] = list.back();
    list[member.mPlace]->mPlace = member.mPlace;
    list.pop_back();
}

void ObjectPool::Relist(PooledObject& member, bool isIdle) {
    Delist(member);
    Enlist(member, isIdle);
}

void ObjectPool::Disown(PooledObject& member) {
    Delist(member);
    member.pool = nullptr;
}

bool IsPoolObject(const SceneObject* object) {
    const PooledObject* member = object ? object->GetComponent<PooledObject>() : nullptr;
    return member && member->pool;
}

void ReturnOrDestroy(SceneObject* object) {
    if (object) ObjectPool::ReturnObject(*object);
}

}  // namespace game
