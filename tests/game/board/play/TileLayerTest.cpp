#include <gtest/gtest.h>

#include "game/board/TestBoard.h"
#include "game/board/play/PuzzleTileLayer.h"

namespace game {
namespace {

constexpr const char* kMap = R"(
colors: red, green, blue, yellow
I = frost
B = basket
board:
. .  .  # .
. bI .|  B .
-
. .  .  . .
)";

template <class Layer>
void Build(Layer& layer, TestBoard& board) {
    const Level& level = *board.Board().CurrentLevel();
    layer.Initialize(board.Grid());
    layer.OnLevelLoad(level);
    for (int y = 0; y < level.height; ++y) {
        for (int x = 0; x < level.width; ++x) EXPECT_TRUE(layer.CreateLayerFromLevel(x, y));
    }
}

TEST(TileLayerTest, BuildsBlocksApartFromTheBoard) {
    TestBoard board(kMap);
    const std::string before = board.Map();
    BlockTileLayer layer;
    Build(layer, board);
    EXPECT_EQ(layer.CenterLayer().size(), 15u);
    EXPECT_EQ(layer.GetTile(TileLayer::Center, 3, 0), nullptr);
    EXPECT_EQ(layer.GetTile(TileLayer::Center, 1, 1)->color, BlockColor::Blue);
    EXPECT_EQ(layer.GetTile(TileLayer::Upper, 1, 1)->BlockID, 211);
    EXPECT_TRUE(layer.IsExistGoalCollectBlock());
    EXPECT_EQ(layer.GetTile(TileLayer::Center, 4, 2)->Object().Position(), *board.Grid().GetTilePos(4, 2));

    const engine::Ref<Tile> old(layer.GetTile(TileLayer::Center, 0, 0));
    Tile* crate = layer.CreateTileFromIndex(0, 0, 203, 0, false);
    EXPECT_TRUE(crate);
    EXPECT_FALSE(old);
    EXPECT_EQ(layer.GetTile(TileLayer::Center, 0, 0), crate);
    EXPECT_EQ(layer.CreateTileFromIndex(9, 0, 203, 0, false), nullptr);

    const engine::Ref<Tile> any(crate);
    layer.ClearLayers();
    EXPECT_FALSE(any);
    EXPECT_EQ(board.Map(), before);
}

TEST(TileLayerTest, BuildsWalls) {
    TestBoard board(kMap);
    PartitionTileLayer layer;
    Build(layer, board);
    EXPECT_TRUE(layer.GetTile(TileLayer::Column, 2, 1));
    EXPECT_TRUE(layer.GetTile(TileLayer::Row, 0, 1));
    EXPECT_FALSE(layer.GetTile(TileLayer::Row, 1, 1));
    EXPECT_EQ(layer.CreateTileFromLevel(TileLayer::Center, 0, 0), nullptr) << "not its own layer";
}

}  // namespace
}  // namespace game
