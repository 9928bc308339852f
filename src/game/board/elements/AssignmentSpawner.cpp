#include "game/board/elements/AssignmentSpawner.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/board/elements/TileSpawnerIcon.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/board/play/TilePools.h"
#include "game/content/ObjectPool.h"

namespace game {
namespace {

const SpawnerKind<AssignmentLevelSpawner, AssignmentSpawner> kKind;
const engine::DescribedClasses<AssignementSpawnerCache> kClasses;

constexpr const char* kIcon = "puzzle_spawner_icon";
constexpr float kIconHeight = 0.82f;  // over its cell, in cells

}  // namespace

void AssignementSpawnerCache::Update(const TileSpawner& spawner) {
    SpawnerCache::Update(spawner);
    if (const auto* assignment = dynamic_cast<const AssignmentSpawner*>(&spawner)) {
        spawnedCount = assignment->CurrentSpawnedCount;
        accumulateCount = assignment->CurrentAccumulateCount;
    }
}

// --- Its life

void AssignmentSpawner::Initialize(const Level& level, const LevelSpawner& spawner, int index) {
    DynamicBlockSpawner::Initialize(level, spawner, index);
    mLevelSpawner = dynamic_cast<const AssignmentLevelSpawner*>(&spawner);
    mBlockCollector.emplace(CurrentBoard, mLevelSpawner->blockID, false);
    AllocSpawnBlockPool(mLevelSpawner->blockID, mLevelSpawner->activityLimitCount / 2);
    const std::vector<int>* cells = GetGroupRanges(GetGroupID());
    if (!cells) return;
    mCurrentGroupRanges = *cells;
    if (mLevelSpawner->showIcon) CreateIconObjects();
}

bool AssignmentSpawner::InitializeFromCache(const Level& level, const LevelSpawner& spawner, int index,
                                            const SpawnerCache* cache) {
    const bool isRestored = DynamicBlockSpawner::InitializeFromCache(level, spawner, index, cache);
    if (const auto* saved = dynamic_cast<const AssignementSpawnerCache*>(cache)) {
        CurrentSpawnedCount = saved->spawnedCount;
        CurrentAccumulateCount = saved->accumulateCount;
    }
    return isRestored;
}

std::unique_ptr<SpawnerCache> AssignmentSpawner::CreateCache() const {
    auto cache = std::make_unique<AssignementSpawnerCache>();
    cache->Update(*this);
    return cache;
}

void AssignmentSpawner::Destroy() {
    for (const engine::Ref<engine::SceneObject>& icon : mSpawnerIconObjects) {
        if (!icon) continue;
        if (auto* picture = icon->GetComponent<TileSpawnerIcon>()) picture->Destroy();
        ReturnOrDestroy(icon.Get());
    }
    mSpawnerIconObjects.clear();
}

void AssignmentSpawner::CreateIconObjects() {
    const PuzzleTileGrid& grid = *CurrentBoard.CurrentPuzzleGrid();
    for (const int cell : mCurrentGroupRanges) {
        const auto [x, y] = mCurrentLevel->PlaceOf(cell);
        if (grid.IsHole(x, y)) continue;
        engine::SceneObject* icon = CurrentBoard.GetTilePools()->GetPoolOrAddObject(kIcon);
        if (!icon) return;
        icon->SetName(engine::Format("{0} ({1} {2})", kIcon, x, y));
        icon->SetPosition(*grid.GetTilePos(x, y) + engine::Vector3{0, kIconHeight * grid.TileSize(), 0});
        icon->GetOrAddComponent<TileSpawnerIcon>().Initialize(*this, mLevelSpawner->blockID);
        mSpawnerIconObjects.emplace_back(icon);
    }
}

// --- Drops

int AssignmentSpawner::CollectBlockCount() const {
    return mBlockCollector ? static_cast<int>(mBlockCollector->Collect(false).size()) : 0;
}

bool AssignmentSpawner::IsAvailable() const {
    return CurrentSpawnedCount < mLevelSpawner->maxSpawnCount &&
           CollectBlockCount() < mLevelSpawner->activityLimitCount;
}

bool AssignmentSpawner::CheckChargingNumer() const {
    return CurrentBoard.CurrentEmptyTileAccumulCount - CurrentAccumulateCount >=
           mLevelSpawner->chargingNumber;
}

bool AssignmentSpawner::CreateTiles() {
    const PuzzleTileGrid& grid = *CurrentBoard.CurrentPuzzleGrid();
    if (!CheckChargingNumer()) return false;
    engine::Runtime::Get().random.Shuffle(mCurrentGroupRanges);
    bool madeAny = false;
    for (const int cell : mCurrentGroupRanges) {
        if (!IsAvailable() || !CheckChargingNumer()) break;
        const auto [x, y] = mCurrentLevel->PlaceOf(cell);
        if (grid.IsHole(x, y) || grid.GetTile(TileLayer::Center, cell) ||
            !CurrentBoard.IsMoveableCoord(TileLayer::Upper, x, y)) {
            continue;
        }
        Tile* tile = CurrentBoard.CreateTileFromIndex(x, y, mLevelSpawner->blockID, 0, /*usePool=*/true,
                                                      /*playSpawn=*/false);
        if (!tile) continue;
        DropIn(*tile, x, y);
        ++CurrentSpawnedCount;
        CurrentAccumulateCount += mLevelSpawner->chargingNumber;
        madeAny = true;
    }
    return madeAny;
}

}  // namespace game
