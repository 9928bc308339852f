#include "game/board/play/TileSpawner.h"

#include <typeindex>
#include <unordered_map>

#include "game/board/level/Level.h"
#include "game/board/play/LevelCache.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/TilePools.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

// The kinds of spawners, by the class of their entries. Other source files add theirs before the game starts.
std::unordered_map<std::type_index, AnySpawnerKind::Create>& Kinds() {
    static std::unordered_map<std::type_index, AnySpawnerKind::Create> kinds;
    return kinds;
}

}  // namespace

void SpawnerCache::Update(const TileSpawner& spawner) {
    index = spawner.Index;
    group = spawner.GetGroupID();
}

const SpawnerCache* LevelCache::GetSpawner(int group, int index) const {
    if (const auto* records = spawner.Find(group)) {
        for (const std::unique_ptr<SpawnerCache>& record : *records) {
            if (record && record->index == index) return record.get();
        }
    }
    return nullptr;
}

// --- Making spawners

AnySpawnerKind::AnySpawnerKind(const std::type_info& entry, Create create) {
    Kinds()[entry] = create;
}

std::unique_ptr<TileSpawner> TileSpawner::CreateSpawner(PuzzleBoard& board, const LevelSpawner* entry) {
    if (!entry) return nullptr;
    const auto kind = Kinds().find(typeid(*entry));
    return kind == Kinds().end() ? nullptr : kind->second(board);
}

namespace {

// Spawners are numbered among themselves: entries that make none don't count.
template <class Start>
std::vector<std::unique_ptr<TileSpawner>> CreateSpawners(const Level& level, PuzzleBoard& board,
                                                         Start&& start) {
    std::vector<std::unique_ptr<TileSpawner>> spawners;
    for (const std::unique_ptr<LevelSpawner>& entry : level.spawners) {
        std::unique_ptr<TileSpawner> spawner = TileSpawner::CreateSpawner(board, entry.get());
        if (!spawner) continue;
        start(*spawner, *entry, static_cast<int>(spawners.size()));
        spawners.push_back(std::move(spawner));
    }
    return spawners;
}

}  // namespace

std::vector<std::unique_ptr<TileSpawner>> TileSpawner::CreateSpawnersFromLevel(const Level& level,
                                                                               PuzzleBoard& board) {
    return CreateSpawners(level, board, [&](TileSpawner& spawner, const LevelSpawner& entry, int index) {
        spawner.Initialize(level, entry, index);
    });
}

std::vector<std::unique_ptr<TileSpawner>> TileSpawner::CreateSpawnersFromCache(const Level& level,
                                                                               PuzzleBoard& board,
                                                                               const LevelCache& levelCache) {
    return CreateSpawners(level, board, [&](TileSpawner& spawner, const LevelSpawner& entry, int index) {
        spawner.InitializeFromCache(level, entry, index, levelCache.GetSpawner(entry.groupID, index));
    });
}

std::vector<std::unique_ptr<TileSpawner>> TileSpawner::CreateRandomBlockSpawners(const Level& level,
                                                                                 PuzzleBoard& board) {
    std::vector<std::unique_ptr<TileSpawner>> spawners;
    int position = 0;
    for (const std::unique_ptr<LevelSpawner>& entry : level.spawners) {
        ++position;
        std::unique_ptr<TileSpawner> spawner = CreateSpawner(board, entry.get());
        if (!spawner || !spawner->IsRandom()) continue;
        spawner->Initialize(level, *entry, position);
        spawners.push_back(std::move(spawner));
    }
    return spawners;
}

Tile* TileSpawner::CreateTileFromRandomSpawner(const std::vector<std::unique_ptr<TileSpawner>>& spawners,
                                               TileLayer layer, int x, int y) {
    for (const std::unique_ptr<TileSpawner>& spawner : spawners) {
        if (Tile* tile = spawner->CreateRandomTileFromLevel(layer, x, y)) return tile;
    }
    return nullptr;
}

// --- One spawner

void TileSpawner::Initialize(const Level& level, const LevelSpawner& spawner, int index) {
    Index = index;
    mCurrentLevel = &level;
    CurrentLevelSpawner = &spawner;
}

bool TileSpawner::InitializeFromCache(const Level& level, const LevelSpawner& spawner, int index,
                                      const SpawnerCache* cache) {
    Initialize(level, spawner, cache ? cache->index : index);
    return cache != nullptr;
}

std::unique_ptr<SpawnerCache> TileSpawner::CreateCache() const {
    auto cache = std::make_unique<SpawnerCache>();
    cache->Update(*this);
    return cache;
}

ObjectPool* TileSpawner::AllocSpawnBlockPool(int blockID, int poolCount) {
    TilePools* pools = CurrentBoard.GetTilePools();
    const Row<BlockData> row = GameTableManager::GetBlockData(blockID);
    return pools && row ? pools->AddPool(poolCount, row->resource) : nullptr;
}

const std::vector<int>* TileSpawner::GetGroupRanges(int groupID) const {
    const std::vector<int>* cells = mCurrentLevel ? mCurrentLevel->spawnerGroups.Find(groupID) : nullptr;
    return cells && !cells->empty() ? cells : nullptr;
}

bool DynamicBlockSpawner::IsGameEnd() const {
    return CurrentBoard.IsStageEnd() || CurrentBoard.CurrentlyAwarding();
}

void DynamicBlockSpawner::DropIn(Tile& tile, int x, int y) const {
    const engine::Vector3 place = *CurrentBoard.GetTilePos(x, y);
    tile.SetPosition(place + engine::Vector3{0, CurrentBoard.GetTileSize(), 0});
    CurrentBoard.MoveTileToCreatePosition(tile, x, y, place, PuzzleBoard::kFallSeconds);
}

}  // namespace game
