#include "game/board/elements/GeneratorBlock.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const engine::DescribedClasses<GeneratorBlock, GeneratorBlockCache> kClasses;

constexpr float kFlashSeconds = 0.01f;

}  // namespace

void GeneratorBlockCache::Update(const Tile& tile) {
    ObstacleTileCache::Update(tile);
    if (const auto* generator = dynamic_cast<const GeneratorBlock*>(&tile)) {
        isTerminated = generator->IsTerminated;
        isGenerate = generator->IsGenerate;
    }
}

// --- Its life

void GeneratorBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                            TileLayer layer) {
    ObstacleBlock::Create(board, x, y, index, group, shield, layer);
    IsTerminated = IsGenerate = false;
}

void GeneratorBlock::Destroy(bool isExplosion, bool isScore) {
    IsTerminated = true;
    IsGenerate = false;
    ObstacleBlock::Destroy(isExplosion, isScore);
}

void GeneratorBlock::Reset() {
    IsTerminated = IsGenerate = false;
    ObstacleBlock::Reset();
}

void GeneratorBlock::CreateFromCache(PuzzleBoard& board, const TileCache& cache) {
    ObstacleBlock::CreateFromCache(board, cache);
    if (const auto* saved = dynamic_cast<const GeneratorBlockCache*>(&cache)) {
        IsTerminated = saved->isTerminated;
        IsGenerate = saved->isGenerate;
    }
}

std::unique_ptr<TileCache> GeneratorBlock::CreateCache() const {
    auto cache = std::make_unique<GeneratorBlockCache>();
    cache->Update(*this);
    return cache;
}

void GeneratorBlock::Terminate() {
    IsTerminated = true;
    IsGenerate = false;
    RestoreTransition();
}

// --- Its charge

int GeneratorBlock::MoveNextTransition(int step) {
    if (IsTerminated) {
        RestoreTransition();
        return 0;
    }
    const int taken = ObstacleBlock::MoveNextTransition(step);
    if (IsFinalTransition()) {
        IsGenerate = true;
        RestoreTransition();
    }
    return taken;
}

int GeneratorBlock::CalcExplodeDamage(int hitCount) {
    ObstacleBlock::CalcExplodeDamage(hitCount);
    if (hitCount > 0 && !IsTerminated && IsGenerate) {
        IsGenerate = false;
        CurrentTransStep = 1;
        Board->GetEvent<GeneratorSpawn>()->Raise(BlockID, GetCoord());
    }
    return 0;
}

void GeneratorBlock::RestoreTransition() {
    CurrentTransStep = 1;
    SetTransitionAnimation(CurrentTransStep, false);
}

void GeneratorBlock::OnGenerate() {
    SetTransitionAnimation(TileData.transitionStep, false);
    IsGenerate = false;
    StartRoutine(SetCurrentTransitionAnimation(), "SetCurrentTransitionAnimation");
}

engine::Routine GeneratorBlock::SetCurrentTransitionAnimation() {
    co_await engine::Seconds(kFlashSeconds);
    SetTransitionAnimation(CurrentTransStep, false);
}

}  // namespace game
