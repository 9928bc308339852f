#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Texture.h"

namespace game {

// The kinds of tiles in a sheet: two solid ones, then those for empty cells, by which neighbours are filled.
enum TileType : std::uint8_t {
    NORMAL_1,
    NORMAL_2,
    WALL_1_L,
    WALL_1_T,
    WALL_1_R,
    WALL_1_B,
    WALL_2_H,
    WALL_2_V,
    NORMAL_CORNER_WALL_LB,
    NORMAL_CORNER_WALL_LT,
    NORMAL_CORNER_WALL_RT,
    NORMAL_CORNER_WALL_RB,
    CIRCLE_CORNER_WALL_LB,
    CIRCLE_CORNER_WALL_LT,
    CIRCLE_CORNER_WALL_RT,
    CIRCLE_CORNER_WALL_RB,
    CIRCLE_CROSSING_WALL_1_1_L,
    CIRCLE_CROSSING_WALL_1_1_T,
    CIRCLE_CROSSING_WALL_1_1_R,
    CIRCLE_CROSSING_WALL_1_1_B,
    CIRCLE_CROSSING_WALL_1_2_L,
    CIRCLE_CROSSING_WALL_1_2_T,
    CIRCLE_CROSSING_WALL_1_2_R,
    CIRCLE_CROSSING_WALL_1_2_B,
    CIRCLE_CROSSING_WALL_2_L,
    CIRCLE_CROSSING_WALL_2_T,
    CIRCLE_CROSSING_WALL_2_R,
    CIRCLE_CROSSING_WALL_2_B,
    CIRCLE_CROSSING_1_LB,
    CIRCLE_CROSSING_1_LT,
    CIRCLE_CROSSING_1_RT,
    CIRCLE_CROSSING_1_RB,
    CIRCLE_CROSSING_2_1_L,
    CIRCLE_CROSSING_2_1_T,
    CIRCLE_CROSSING_2_1_R,
    CIRCLE_CROSSING_2_1_B,
    CIRCLE_CROSSING_2_2_LB,
    CIRCLE_CROSSING_2_2_LT,
    CIRCLE_CROSSING_3_LB,
    CIRCLE_CROSSING_3_LT,
    CIRCLE_CROSSING_3_RT,
    CIRCLE_CROSSING_3_RB,
    CIRCLE_CROSSING_4,
    END_L,
    END_T,
    END_R,
    END_B,
    DOT
};

// One tile of a sheet and how it is turned, in a byte: row, column, quarter turns.
using TileByte = std::uint8_t;

struct TileUtil {
    // From the eight neighbours of a cell, one bit each: see TileGridMesh.
    static TileType GetType(int mask);
    static TileByte GetTile(int column, int row, int rotation) {
        return static_cast<TileByte>(row | column << 3 | rotation << 6);
    }
    // Sets one tile for `rotations` consecutive types, turned once more for each.
    static void SetupTilesSimple(std::vector<TileByte>& tiles, int column, int row, int rotations,
                                 TileType type);
    // Sets `count` tiles for as many consecutive types. Tiles are numbered row by row, with `stride` columns;
    // returns the number after the last.
    static int SetupTilesComplex(std::vector<TileByte>& tiles, int stride, int first, int count,
                                 TileType type);
    // A finished table as source text, to be kept as a constant like that of SimpleTileset.
    static std::string ToVariable(std::span<const TileByte> tiles, std::string_view name);
};

// A sheet of at most 8 x 8 tiles in one texture.
class Tileset {
  public:
    Tileset(std::string_view name, int tilesX, int tilesY, int margin);
    virtual ~Tileset() = default;

    virtual TileByte GetEmpty(TileType) const { return 0; }
    virtual TileByte GetSolid(int /*x*/, int /*y*/) const { return 0; }

    engine::TextureRef m_Texture;
    int m_Margin1 = 0;  // around each tile, in pixels
    int m_Margin2 = 0;  // between tiles
    int m_TileW = 0, m_TileH = 0;
    int m_StepX = 0, m_StepY = 0;      // from one tile to the next
    float m_ScaleX = 0, m_ScaleY = 0;  // of one pixel in the texture
};

// 4 x 4 tiles that frame the board; its cells alternate like a chessboard.
class SimpleTileset final : public Tileset {
  public:
    explicit SimpleTileset(std::string_view name) : Tileset(name, 4, 4, 2) {}

    TileByte GetEmpty(TileType type) const override { return s_Tiles[type]; }
    TileByte GetSolid(int x, int y) const override { return s_Tiles[(x ^ y) & 1]; }

  private:
    static constexpr std::array<TileByte, 48> s_Tiles{
        0x00, 0x08, 0x02, 0x42, 0x82, 0xc2, 0x13, 0x53, 0x03, 0x43, 0x83, 0xc3, 0x0b, 0x4b, 0x8b, 0xcb,
        0x0a, 0x4a, 0x8a, 0xca, 0x12, 0x52, 0x92, 0xd2, 0x1a, 0x5a, 0x9a, 0xda, 0x01, 0x41, 0x81, 0xc1,
        0x09, 0x49, 0x89, 0xc9, 0x11, 0x51, 0x19, 0x59, 0x99, 0xd9, 0x18, 0x1b, 0x5b, 0x9b, 0xdb, 0x10};
};

}  // namespace game
