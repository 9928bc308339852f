#include "game/board/elements/ObstacleBlock.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/motion/Animator.h"
#include "game/board/BoardHost.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/board/play/TileCollector.h"
#include "game/flow/UIEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<ObstacleBlock, ObstacleTileCache> kClasses;

}  // namespace

void ObstacleTileCache::Update(const Tile& tile) {
    TileCache::Update(tile);
    if (const auto* obstacle = dynamic_cast<const ObstacleBlock*>(&tile))
        transStep = obstacle->CurrentTransStep;
}

// --- Its life

void ObstacleBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                           TileLayer layer) {
    GroupID = group;
    CurrentTransStep = 1;
    Tile::Create(board, x, y, index, group, shield, layer);
    if (!TileData.transitionAnimStep.empty()) SetTransitionAnimation(1, false);
}

void ObstacleBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    if (isExplosion) FoundCollectBlock();
    if (IsGroupTile()) {
        if (Board) Board->RemoveGroupTileList(this);
        GroupID = 0;
    }
    if (Board && !Board->CurrentlyAwarding()) BoardHost::Get().AddBlockData(BlockID);
    CurrentTransStep = 1;
    Tile::Destroy(isExplosion, isScore);
}

void ObstacleBlock::Reset() {
    if (IsDestroyed()) return;
    CurrentTransStep = 1;
    if (GetCurrentAinmStep() > 0 && Animator) {
        Animator->SetInteger("TransitionStep", GetCurrentAinmStep());
        Animator->Object().SetLocalPosition({});
        Animator->Object().SetLocalRotation({});
    }
    Tile::Reset();
}

void ObstacleBlock::CreateFromCache(PuzzleBoard& board, const TileCache& cache) {
    Tile::CreateFromCache(board, cache);
    GroupID = cache.group;
    const auto* saved = dynamic_cast<const ObstacleTileCache*>(&cache);
    if (!saved) return;
    CurrentTransStep = saved->transStep;
    if (CurrentTransStep > 1) SetTransitionAnimation(CurrentTransStep, true);
}

std::unique_ptr<TileCache> ObstacleBlock::CreateCache() const {
    auto cache = std::make_unique<ObstacleTileCache>();
    cache->Update(*this);
    return cache;
}

// A collectable block below a cover is free when the cover bursts.
void ObstacleBlock::FoundCollectBlock() {
    if (LayerType != TileLayer::Upper || !Board) return;
    auto* hidden = dynamic_cast<CollectableBlock*>(Board->GetCenterAvailableTile(mX, mY));
    if (hidden) hidden->SetCollectCompleted();
}

// --- Its steps

int ObstacleBlock::GetTransitionRemainStep() const {
    return std::max(0, TileData.transitionStep - CurrentTransStep);
}

int ObstacleBlock::MoveNextTransition(int step) {
    if (IsFinalTransition()) return 0;
    const int taken = std::min(std::max(1, step), GetTransitionRemainStep());
    CurrentTransStep += taken;
    SetTransitionAnimation(CurrentTransStep, false);
    return taken;
}

int ObstacleBlock::CalcExplodeDamage(int hitCount) {
    const int excess = Tile::CalcExplodeDamage(hitCount);
    if (excess <= 0) NotifyExplodeLayer();
    if (hitCount > 1) {
        const int layers = excess > 0 ? hitCount + 1 - excess : hitCount;
        UIEvent::SendStageDstory(layers, Object().Position());
    }
    return excess;
}

void ObstacleBlock::NotifyExplodeLayer() {
    const PuzzleTileGrid* grid = Board ? Board->CurrentPuzzleGrid() : nullptr;
    if (!grid) return;
    for (Tile* tile : grid->GetAllLayerTiles(mX, mY)) {
        if (tile != this) tile->OnNotifyExplodeLayerTile(LayerType);
    }
}

int ObstacleBlock::GetCurrentAinmStep() const {
    return GetTransitionAnimStep(TileData, CurrentTransStep);
}

void ObstacleBlock::SetTransitionAnimation(int step, bool skipPlay) {
    const int look = GetTransitionAnimStep(TileData, step);
    if (look <= 0) return;
    if (Animator) Animator->SetInteger("TransitionStep", look);
    if (!skipPlay) return PlayRowEffect(GetTransitionFX(TileData, step));
    if (Animator) Animator->Play(engine::Format("step{0}", look), 1);
}

void ObstacleBlock::OnMoveCollectInside(const Tile* collectBlock) {
    if (Animator) Animator->SetBool("CollectInside", collectBlock != nullptr);
}

}  // namespace game
