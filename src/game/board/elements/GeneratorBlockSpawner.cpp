#include "game/board/elements/GeneratorBlockSpawner.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/board/elements/GeneratorBlock.h"
#include "game/board/elements/OpenFruits.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const SpawnerKind<GeneratorLevelSpawner, GeneratorBlockSpawner> kKind;
const engine::DescribedClasses<GeneratorSpawnerCache> kClasses;

}  // namespace

void GeneratorSpawnerCache::Update(const TileSpawner& spawner) {
    SpawnerCache::Update(spawner);
    if (const auto* generators = dynamic_cast<const GeneratorBlockSpawner*>(&spawner)) {
        spawnedCount = generators->CurrentSpawnedCount;
        availableGeneratorIDs = generators->AvailableGeneratorIDs;
    }
}

// --- Its life

void GeneratorBlockSpawner::Initialize(const Level& level, const LevelSpawner& spawner, int index) {
    DynamicBlockSpawner::Initialize(level, spawner, index);
    mLevelSpawner = dynamic_cast<const GeneratorLevelSpawner*>(&spawner);
    CurrentSpawnedCount = 0;
    mBlockData = GameTableManager::GetBlockData(mLevelSpawner->blockID);
    if (mBlockData) mCloneData = GameTableManager::GetBlockData(mBlockData->cloneBlockID);
    if (!mCloneData) return;
    CurrentBoard.GetEvent<GeneratorSpawn>()->AddListener<&GeneratorBlockSpawner::OnSpawn>(*this);
    CurrentBoard.GetEvent<LevelLoadedEvent>()->AddListener<&GeneratorBlockSpawner::OnLevelWasLoad>(*this);
    CurrentBoard.GetEvent<LevelRearrangePostEvent>()
        ->AddListener<&GeneratorBlockSpawner::OnLevelPostRearranged>(*this);
}

bool GeneratorBlockSpawner::InitializeFromCache(const Level& level, const LevelSpawner& spawner, int index,
                                                const SpawnerCache* cache) {
    const bool isRestored = DynamicBlockSpawner::InitializeFromCache(level, spawner, index, cache);
    if (const auto* saved = dynamic_cast<const GeneratorSpawnerCache*>(cache)) {
        CurrentSpawnedCount = saved->spawnedCount;
        AvailableGeneratorIDs = saved->availableGeneratorIDs;
    }
    return isRestored;
}

std::unique_ptr<SpawnerCache> GeneratorBlockSpawner::CreateCache() const {
    auto cache = std::make_unique<GeneratorSpawnerCache>();
    cache->Update(*this);
    return cache;
}

void GeneratorBlockSpawner::Destroy() {
    CurrentBoard.GetEvent<GeneratorSpawn>()->RemoveListeners(*this);
    CurrentBoard.GetEvent<LevelLoadedEvent>()->RemoveListeners(*this);
    CurrentBoard.GetEvent<LevelRearrangePostEvent>()->RemoveListeners(*this);
    mGenerators.Clear();
}

void GeneratorBlockSpawner::OnLevelWasLoad(Level&) {
    mGenerators.Clear();
    for (Tile* tile : CurrentBoard.CenterLayer()) {
        auto* generator = dynamic_cast<GeneratorBlock*>(GetAvailableTile(tile));
        if (generator && generator->BlockID == mLevelSpawner->blockID) {
            mGenerators.Set(generator->GetCoord(), generator);
        }
    }
}

// --- Its turn

GeneratorBlock* GeneratorBlockSpawner::GetAvailableGenratorBlock(int tileIndex) const {
    const engine::Ref<GeneratorBlock>* generator = mGenerators.Find(tileIndex);
    return generator && GetAvailableTile(generator->Get()) ? generator->Get() : nullptr;
}

void GeneratorBlockSpawner::OnSpawn(int blockId, int tileIndex) {
    if (blockId == mLevelSpawner->blockID && GetAvailableGenratorBlock(tileIndex)) {
        ++AvailableGeneratorIDs[tileIndex];
    }
}

bool GeneratorBlockSpawner::IsAvailable() const {
    return !IsGameEnd() && CurrentSpawnedCount < mLevelSpawner->maxSpawnCount &&
           !AvailableGeneratorIDs.empty();
}

void GeneratorBlockSpawner::OnLevelPostRearranged(bool isPerformMove) {
    if (isPerformMove && IsAvailable()) CreateTilesWasRearranged();
}

void GeneratorBlockSpawner::CreateTilesWasRearranged() {
    for (const auto& [cell, charges] : AvailableGeneratorIDs) {
        if (GeneratorBlock* generator = GetAvailableGenratorBlock(cell)) generator->OnGenerate();
    }
    for (const auto& [cell, charges] : AvailableGeneratorIDs) {
        const GeneratorBlock* generator = GetAvailableGenratorBlock(cell);
        if (generator && !CreateTilesOf(*generator, charges)) break;
    }
    if (CurrentSpawnedCount >= mLevelSpawner->maxSpawnCount) {
        for (const auto& [cell, generator] : mGenerators) {
            if (generator) generator->Terminate();
        }
    }
    AvailableGeneratorIDs.Clear();
}

bool GeneratorBlockSpawner::CreateTilesOf(const GeneratorBlock& generator, int charges) {
    int left = charges * mBlockData->cloneBlockCount;
    for (const Tile* fruit : CollectGenerateTiles(generator.mX, generator.mY)) {
        if (!CurrentBoard.CreateTileFromIndex(fruit->mX, fruit->mY, mCloneData->index)) continue;
        ++CurrentSpawnedCount;
        if (!IsAvailable()) return false;
        if (--left <= 0) break;
    }
    return true;
}

std::vector<Tile*> GeneratorBlockSpawner::CollectGenerateTiles(int x, int y) const {
    std::vector<Tile*> fruits = CollectOpenFruits(CurrentBoard);
    std::erase_if(fruits, [x, y](const Tile* fruit) { return fruit->EqualCoord(x, y); });
    engine::Runtime::Get().random.Shuffle(fruits);
    return fruits;
}

}  // namespace game
