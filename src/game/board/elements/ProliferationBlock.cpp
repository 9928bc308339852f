#include "game/board/elements/ProliferationBlock.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/foundation/GenericExtensions.h"

namespace game {

static const engine::DescribedClasses<ProliferationBlock> kClasses;

bool ProliferationBlock::ProliferationNeighborTiles(Neighbours& found) const {
    bool hasFound = false;
    for (const auto& [x, y] :
         {std::pair(mX, mY - 1), std::pair(mX, mY + 1), std::pair(mX - 1, mY), std::pair(mX + 1, mY)}) {
        hasFound |= FoundProliferationTile(x, y, found);
    }
    return hasFound;
}

bool ProliferationBlock::FoundProliferationTile(int x, int y, Neighbours& found) const {
    if (Board->IsHoleTile(x, y)) return false;
    const std::vector<Tile*> tiles = Board->CurrentPuzzleGrid()->GetAllLayerTiles(x, y);
    const bool isOpen = std::ranges::all_of(tiles, [this](Tile* tile) {
        return tile->IsProliferationCheck() &&
               (tile->color == BlockColor::None || Board->IsAvailableColor(tile));
    });
    if (!isOpen) return false;
    const Tile* there = GetAvailableTile(Board->GetTile(LayerType, x, y));
    return AddIfNotContains(found[there ? there->GetBlockType() : BlockType::Empty],
                            Board->CurrentLevel()->GetCoord(x, y));
}

}  // namespace game
