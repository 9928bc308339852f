#include "game/board/boosters/GuideTargetBase.h"

#include "game/board/play/PuzzleBlockExtension.h"

namespace game {
namespace {

bool IsFree(const Tile& tile) {
    return !tile.HasFlag(TileFlags::Matching | TileFlags::ExplodeLocked);
}

}  // namespace

bool GuideTargetBase::AvaliaveTargetTile(Tile* tile) {
    if (!GetAvailableTile(tile) || !IsFree(*tile)) return false;
    Tile* top = tile->GetExistUpperTile(true);
    switch (tile->LayerType) {
        case TileLayer::Upper: return true;
        case TileLayer::Center:
            return tile->IsTargetable() && (!top || (IsFree(*top) && top->IsMatchCheck()));
        case TileLayer::Lower: {
            if (!top || !top->IsCenterLayer() || !IsFree(*top)) return false;
            const BlockType type = top->GetBlockType();
            return type == BlockType::Normal || type == BlockType::Special || type == BlockType::Rainbow;
        }
        default: return false;
    }
}

}  // namespace game
