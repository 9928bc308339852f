#include "game/board/play/TilePools.h"

#include <algorithm>

#include "engine/assets/AssetSource.h"
#include "engine/core/SceneObject.h"
#include "game/board/level/Level.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

std::shared_ptr<const engine::Template> LoadTileTemplate(std::string_view resource) {
    const std::string path = "tiles/prefabs/" + std::string(resource) + ".prefab";
    return engine::AssetSource::Get().Find<engine::Template>(path);
}

}  // namespace

void TilePools::Initialize(const Level& level) {
    mPoolsByBlock.Clear();
    AllocColorBlockPools(level);
    AllocSpecialBlockPools();
}

void TilePools::AllocColorBlockPools(const Level& level) {
    for (const BlockColor color : level.availableColors) {
        const Row<BlockData> row = GameTableManager::GetBlockDataByColor(color);
        if (row) AddPool(std::min(level.GetTileCount() / 4, row->poolCount), row->resource);
    }
}

void TilePools::AllocSpecialBlockPools() {
    const auto* blocks = GameTableManager::FindTable<BlockData>();
    if (!blocks) return;
    for (const auto& [index, row] : *blocks) {
        if (row->type == BlockType::Special && row->poolCount > 0) AddPool(row->poolCount, row->resource);
    }
}

ObjectPool* TilePools::AddPool(int poolCount, std::string_view resource) {
    if (ObjectPool* pool = GetPool(resource)) return pool;
    std::shared_ptr<const engine::Template> prefab = LoadTileTemplate(resource);
    if (!prefab) return nullptr;
    engine::SceneObject& holder = engine::SceneObject::Create(std::string(resource), &Object());
    ObjectPool& pool = holder.AddComponent<ObjectPool>();
    pool.Initialize(std::max(poolCount, 1), std::move(prefab));
    mPools.Set(std::string(resource), &pool);
    return &pool;
}

void TilePools::Reset() {
    for (const auto& [resource, pool] : mPools) pool->Reset();
}

ObjectPool* TilePools::GetPool(int blockID) {
    if (ObjectPool* pool = mPoolsByBlock.Get(blockID)) return pool;
    const Row<BlockData> row = GameTableManager::GetBlockData(blockID);
    ObjectPool* pool = row ? GetPool(row->resource) : nullptr;
    if (pool) mPoolsByBlock.Set(blockID, pool);
    return pool;
}

ObjectPool* TilePools::GetPool(std::string_view resource) const {
    return mPools.Get(resource);
}

bool TilePools::IsKnown(int blockID) const {
    const Row<BlockData> row = GameTableManager::GetBlockData(blockID);
    return row && LoadTileTemplate(row->resource);
}

engine::SceneObject* TilePools::GetPoolOrInstanceObject(int blockID) {
    ObjectPool* pool = GetPool(blockID);
    return pool ? pool->GetObject() : GetInstanceObject(blockID);
}

engine::SceneObject* TilePools::GetPoolOrInstanceObject(std::string_view resource) {
    ObjectPool* pool = GetPool(resource);
    return pool ? pool->GetObject() : CreateInstance(resource);
}

engine::SceneObject* TilePools::GetInstanceObject(int blockID) {
    const Row<BlockData> row = GameTableManager::GetBlockData(blockID);
    return row ? CreateInstance(row->resource) : nullptr;
}

engine::SceneObject* TilePools::CreateInstance(std::string_view resource) {
    const std::shared_ptr<const engine::Template> prefab = LoadTileTemplate(resource);
    if (!prefab) return nullptr;
    engine::SceneObject& object = prefab->Create(&Object());
    object.SetLocalScale({1, 1, 1});
    object.SetLocalPosition({});
    return &object;
}

engine::SceneObject* TilePools::GetPoolOrAddObject(std::string_view resource) {
    ObjectPool* pool = AddPool(1, resource);
    return pool ? pool->GetObject() : nullptr;
}

}  // namespace game
