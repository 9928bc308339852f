#include "game/board/elements/PieceCollectBlock.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/foundation/GenericExtensions.h"

namespace game {

static const engine::DescribedClasses<PieceCollectBlock> kClasses;

// --- Its life

void PieceCollectBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                               TileLayer layer) {
    mCenter = {};
    ObstacleBlock::Create(board, x, y, index, group, shield, layer);
    if (!CollectRanges.empty()) return;
    InitCollectRanges();
    board.GetEvent<LevelLayerLoadedEvent>()->AddListener<&PieceCollectBlock::OnLayerWasLoaded>(*this);
}

void PieceCollectBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    RemoveCollectTileRefs();
    ObstacleBlock::Destroy(isExplosion, isScore);
}

void PieceCollectBlock::Reset() {
    if (IsDestroyed()) return;
    RemoveCollectTileRefs();
    ObstacleBlock::Reset();
}

// --- Its cells

void PieceCollectBlock::InitCollectRanges() {
    const auto range = GameTableManager::GetNullableData<BlockExplodeRangeData>(TileData.explodeRange);
    const std::optional<engine::Vector3> own = Board->GetTilePos(mX, mY);
    if (!range || range->coordinate2.empty() || !own) return;
    engine::Vector2 least{own->x, own->y}, most = least;
    for (const engine::Vector2 offset : range->coordinate2) {
        const int x = mX + static_cast<int>(offset.x), y = mY + static_cast<int>(offset.y);
        const std::optional<engine::Vector3> cell = Board->GetTilePos(x, y);
        if (!cell) continue;
        least = {std::min(least.x, cell->x), std::min(least.y, cell->y)};
        most = {std::max(most.x, cell->x), std::max(most.y, cell->y)};
        const int index = Board->CurrentLevel()->GetCoord(x, y);
        if (!Board->IsHoleTile(x, y) && !IsCollectInRange(index)) CollectRanges.push_back(index);
    }
    mCenter = {(least.x + most.x) / 2, (least.y + most.y) / 2};
}

void PieceCollectBlock::OnLayerWasLoaded(Level&) {
    Board->CurrentPuzzleGrid()->CoverCells(*this);
}

void PieceCollectBlock::RemoveCollectTileRefs() {
    Board->CurrentPuzzleGrid()->UncoverCells(*this);
    CollectRanges.clear();
}

bool PieceCollectBlock::IsCollectInRange(int tileIndex) const {
    return Contains(CollectRanges, tileIndex);
}

bool PieceCollectBlock::IsCollectCompleted() const {
    return std::ranges::none_of(CollectRanges,
                                [this](int cell) { return Board->GetTile(TileLayer::Lower, cell); });
}

void PieceCollectBlock::SetPosition(engine::Vector3 position) {
    if (!CollectRanges.empty()) position = {mCenter.x, mCenter.y, position.z};
    ObstacleBlock::SetPosition(position);
}

}  // namespace game
