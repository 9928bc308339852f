#include "game/board/elements/WrappedBlock.h"

#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const engine::DescribedClasses<WrappedBlock> kClasses;

bool CanBeWrapped(const PuzzleBoard& board, Tile* tile) {
    return IsAvailableColorBlock(tile) && !tile->IsTaken() && !tile->IsExistUpperTile() &&
           board.IsAvailableColor(tile);
}

}  // namespace

void WrappedBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    GenerateWrapTiles();
    ObstacleBlock::Destroy(isExplosion, isScore);
}

bool WrappedBlock::GenerateWrapTiles() {
    if (!Board || Board->CenterLayer().empty()) return false;
    std::vector<Tile*> candidates;
    for (Tile* tile : Board->CenterLayer()) {
        if (CanBeWrapped(*Board, tile)) candidates.push_back(tile);
    }
    for (int i = 0; i < TileData.cloneBlockCount && !candidates.empty(); ++i) {
        const int drawn = engine::Runtime::Get().random.Range(0, static_cast<int>(candidates.size()));
        Tile* fruit = candidates[static_cast<std::size_t>(drawn)];
        candidates.erase(candidates.begin() + drawn);
        const int x = fruit->mX, y = fruit->mY;
        fruit->Destroy(/*isExplosion=*/false, /*isScore=*/false);
        const Tile* clone = Board->CreateTileFromIndex(x, y, TileData.cloneBlockID);
        if (clone) ShowGenerateFx(clone->Object().LocalPosition());
    }
    return true;
}

void WrappedBlock::ShowGenerateFx(engine::Vector3 position) {
    if (TileData.attackFX > 0) Board->PlayTileEffect(TileData.attackFX, position);
}

}  // namespace game
