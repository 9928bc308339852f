#include "game/board/view/Tileset.h"

#include "engine/assets/AssetSource.h"
#include "engine/core/Log.h"

namespace game {
namespace {

constexpr int kMostTiles = 8;  // along an axis: three bits each

constexpr std::array<std::uint8_t, 256> s_Types{
    // clang-format off
    0, 31, 5, 5, 28, 35, 5, 5, 4, 4, 11, 11, 18, 18, 11, 11,
    2, 20, 8, 8, 2, 20, 8, 8, 7, 7, 44, 44, 7, 7, 44, 44,
    30, 34, 23, 23, 36, 41, 23, 23, 4, 4, 11, 11, 18, 18, 11, 11,
    16, 24, 12, 12, 16, 24, 12, 12, 7, 7, 44, 44, 7, 7, 44, 44,
    3, 17, 6, 6, 21, 25, 6, 6, 10, 10, 43, 43, 14, 14, 43, 43,
    9, 13, 45, 45, 9, 13, 45, 45, 46, 46, 47, 47, 46, 46, 47, 47,
    3, 17, 6, 6, 21, 25, 6, 6, 10, 10, 43, 43, 14, 14, 43, 43,
    9, 13, 45, 45, 9, 13, 45, 45, 46, 46, 47, 47, 46, 46, 47, 47,
    29, 37, 19, 19, 32, 38, 19, 19, 22, 22, 15, 15, 26, 26, 15, 15,
    2, 20, 8, 8, 2, 20, 8, 8, 7, 7, 44, 44, 7, 7, 44, 44,
    33, 40, 27, 27, 39, 42, 27, 27, 22, 22, 15, 15, 26, 26, 15, 15,
    16, 24, 12, 12, 16, 24, 12, 12, 7, 7, 44, 44, 7, 7, 44, 44,
    3, 17, 6, 6, 21, 25, 6, 6, 10, 10, 43, 43, 14, 14, 43, 43,
    9, 13, 45, 45, 9, 13, 45, 45, 46, 46, 47, 47, 46, 46, 47, 47,
    3, 17, 6, 6, 21, 25, 6, 6, 10, 10, 43, 43, 14, 14, 43, 43,
    9, 13, 45, 45, 9, 13, 45, 45, 46, 46, 47, 47, 46, 46, 47, 47,
    // clang-format on
};

bool IsPowerOfTwo(int length) {
    return (length & (length - 1)) == 0;
}

}  // namespace

TileType TileUtil::GetType(int mask) {
    return static_cast<TileType>(s_Types[static_cast<std::size_t>(mask & 255)]);
}

void TileUtil::SetupTilesSimple(std::vector<TileByte>& tiles, int column, int row, int rotations,
                                TileType type) {
    for (int turn = 0; turn < rotations; ++turn) {
        tiles[static_cast<std::size_t>(type + turn)] = GetTile(column, row, turn);
    }
}

int TileUtil::SetupTilesComplex(std::vector<TileByte>& tiles, int stride, int first, int count,
                                TileType type) {
    for (int i = 0; i < count; ++i) {
        tiles[static_cast<std::size_t>(type + i)] = GetTile((first + i) % stride, (first + i) / stride, 0);
    }
    return first + count;
}

std::string TileUtil::ToVariable(std::span<const TileByte> tiles, std::string_view name) {
    constexpr std::string_view kDigits = "0123456789abcdef";
    std::string text =
        "constexpr std::array<TileByte, " + std::to_string(tiles.size()) + "> " + std::string(name) + "{";
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        text += i % 16 == 0 ? "\n    0x" : " 0x";
        text += {kDigits[tiles[i] >> 4], kDigits[tiles[i] & 15], ','};
    }
    return text + "\n};\n";
}

Tileset::Tileset(std::string_view name, int tilesX, int tilesY, int margin) {
    const std::string path = "boards/textures/" + std::string(name) + ".png";
    if (engine::AssetSource::Exists()) m_Texture = engine::AssetSource::Get().Find<engine::Texture>(path);
    if (tilesX > kMostTiles || tilesY > kMostTiles) {
        engine::LogWarning("No more than 8 x 8 tiles of a sheet can be addressed: " + path);
        return;
    }
    if (!m_Texture) {
        if (engine::AssetSource::Exists())
            engine::LogError("The texture of a tile sheet is missing: " + path);
        return;
    }
    const int width = m_Texture->Width(), height = m_Texture->Height();
    m_Margin1 = margin;
    m_Margin2 = 2 * margin;
    m_TileW = (width - m_Margin2 * tilesX) / tilesX;
    m_TileH = (height - m_Margin2 * tilesY) / tilesY;
    m_StepX = m_Margin2 + m_TileW;
    m_StepY = m_Margin2 + m_TileH;
    m_ScaleX = 1 / static_cast<float>(width);
    m_ScaleY = 1 / static_cast<float>(height);
    if (m_Texture->Options().hasMipLevels || (IsPowerOfTwo(width) && IsPowerOfTwo(height))) {
        engine::LogWarning("Seams may show between the tiles of " + path);
    }
}

}  // namespace game
