#include "game/board/boosters/GuideTargetBase.h"

#include "game/board/play/PuzzleBlockExtension.h"

namespace game {

bool GuideTargetBase::AvaliaveTargetTile(Tile* tile) {
    if (!GetAvailableTile(tile) || tile->IsTaken()) return false;
    Tile* top = tile->GetExistUpperTile(true);
    switch (tile->LayerType) {
        case TileLayer::Upper: return true;
        case TileLayer::Center:
            return tile->IsTargetable() && (!top || (!top->IsTaken() && top->IsMatchCheck()));
        case TileLayer::Lower: {
            if (!top || !top->IsCenterLayer() || top->IsTaken()) return false;
            const BlockType type = top->GetBlockType();
            return type == BlockType::Normal || type == BlockType::Special || type == BlockType::Rainbow;
        }
        default: return false;
    }
}

}  // namespace game
