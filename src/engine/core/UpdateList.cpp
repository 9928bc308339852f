#include "engine/core/UpdateList.h"

#include <algorithm>

#include "engine/core/SceneObject.h"

namespace engine {

void UpdateList::Add(Component& component) {
    if (component.mListed & mHook) return;
    component.mListed |= mHook;
    mAdded.push_back(&component);
}

void UpdateList::MergeAdded() {
    if (mAdded.empty()) return;
    const auto before = [](const Component* a, const Component* b) {
        const int orderA = a->UpdateOrder(), orderB = b->UpdateOrder();
        return orderA != orderB ? orderA < orderB : a->mSequence < b->mSequence;
    };
    std::sort(mAdded.begin(), mAdded.end(), before);
    const auto middle = mListed.insert(mListed.end(), mAdded.begin(), mAdded.end());
    std::inplace_merge(mListed.begin(), middle, mListed.end(), before);
    mAdded.clear();
}

void UpdateList::DropDestroyed() {
    const auto isGone = [](const Component* component) { return component->mDestroyed; };
    std::erase_if(mListed, isGone);
    std::erase_if(mAdded, isGone);
}

}  // namespace engine
