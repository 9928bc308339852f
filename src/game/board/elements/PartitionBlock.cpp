#include "game/board/elements/PartitionBlock.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const engine::DescribedClasses<PartitionBlock> kClasses;

}  // namespace

int PartitionBlock::GetLayerSortingOrder() const {
    return game::GetLayerSortingOrder(TileLayer::Center);
}

void PartitionBlock::SetPosition(engine::Vector3 position) {
    const float half = Board ? Board->GetTileSize() * 0.5f : 0;
    const engine::Vector3 edge =
        LayerType == TileLayer::Row ? engine::Vector3{0, -half, 0} : engine::Vector3{half, 0, 0};
    Tile::SetPosition(position + edge);
}

}  // namespace game
