#include <gtest/gtest.h>

#include <map>

#include "engine/assets/AssetSource.h"
#include "engine/core/Runtime.h"
#include "game/board/TestBoard.h"
#include "game/board/view/TileGridMesh.h"

namespace game {
namespace {

// A sheet of 4 x 4 tiles, 10 pixels each, with the usual margins.
struct Sheets : engine::AssetSource {
    std::shared_ptr<void> FindAsset(std::string_view path, const engine::AssetKind&) override {
        if (path != "boards/textures/simple_1.png") return nullptr;
        return std::make_shared<engine::Texture>(engine::Image::Filled(56, 56, 0));
    }
};

// For each cell, the row and column of its tile in the sheet, and the tile's quarter turns.
std::map<std::pair<int, int>, std::string> TilesOf(const engine::Mesh& mesh) {
    std::map<std::pair<int, int>, std::string> tiles;
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4) {
        const engine::Vector2 middle = (mesh.uv[i] + mesh.uv[i + 2]) * 0.5f;
        std::string tile = std::to_string(static_cast<int>((1 - middle.y) * 4)) + "," +
                           std::to_string(static_cast<int>(middle.x * 4));
        const bool isLeft = mesh.uv[i].x<middle.x, isTop = mesh.uv[i].y> middle.y;
        tile += isLeft ? (isTop ? " 0" : " 1") : (isTop ? " 3" : " 2");
        tiles[{static_cast<int>(mesh.vertices[i].x), static_cast<int>(mesh.vertices[i].y)}] = tile;
    }
    return tiles;
}

TEST(TileGridMesh, FramesFilledCells) {
    Sheets sheets;
    engine::Runtime runtime;
    const auto tileset = std::make_shared<SimpleTileset>("simple_1");

    TileGrid single(1, 1, true);
    auto tiles = TilesOf(TileGridMesh::CreateInstance(tileset, single, true, true)->GetMesh());
    EXPECT_EQ(tiles.size(), 9u);
    EXPECT_EQ((tiles[{0, 0}]), "0,0 0");
    // The sides show one tile in four rotations, the corners another one.
    EXPECT_EQ((tiles[{-1, 0}]), "2,0 2");
    EXPECT_EQ((tiles[{1, 0}]), "2,0 0");
    EXPECT_EQ((tiles[{-1, -1}]).substr(0, 3), "1,0");

    // A ring: the hole in it is framed on all sides, cells further off get nothing.
    TileGrid ring(5, 3, false);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) ring.Set(row, column, row != 1 || column != 1);
    }
    tiles = TilesOf(TileGridMesh::CreateInstance(tileset, ring, true, true)->GetMesh());
    EXPECT_EQ((tiles[{1, 1}]), "0,2 0");
    EXPECT_EQ((tiles[{1, 0}]), "0,1 0");  // the other solid tile
    EXPECT_TRUE(tiles.contains({3, 1}));
    EXPECT_FALSE(tiles.contains({4, 1}));
}

// The tray lies under the blocks, its rows counted from below.
TEST(PuzzleBackground, LiesUnderItsBoard) {
    TestBoard board("colors: red, green, blue, yellow\nboard:\n. . .\n. . .\n# . .\n");
    const auto* mesh = board.Board().Object().GetComponentInChildren<TileGridMesh>();
    ASSERT_TRUE(mesh);
    EXPECT_FALSE(mesh->Grid().Get(0, 0));
    EXPECT_TRUE(mesh->Grid().Get(2, 0));
    EXPECT_EQ(mesh->Object().LocalPosition(), (engine::Vector3{-165.75f, -165.75f, 0}));

    board.Board().CloseLevel();
    EXPECT_FALSE(board.Board().Object().GetComponentInChildren<TileGridMesh>());
}

TEST(TileUtil, WritesItsTables) {
    std::vector<TileByte> tiles(18);
    TileUtil::SetupTilesSimple(tiles, 1, 2, 4, WALL_1_L);
    TileUtil::SetupTilesComplex(tiles, 4, 5, 2, CIRCLE_CROSSING_WALL_1_1_L);
    EXPECT_EQ(TileUtil::ToVariable(tiles, "kTiles"),
              "constexpr std::array<TileByte, 18> kTiles{\n"
              "    0x00, 0x00, 0x0a, 0x4a, 0x8a, 0xca, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, "
              "0x00,\n"
              "    0x09, 0x11,\n};\n");
}

}  // namespace
}  // namespace game
