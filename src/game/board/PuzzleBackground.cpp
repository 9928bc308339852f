#include "game/board/PuzzleBackground.h"

#include <array>

#include "engine/assets/AssetSource.h"
#include "engine/render/Material.h"
#include "game/board/Level.h"
#include "game/board/PuzzleBoard.h"

namespace game {
namespace {

constexpr float kCellSize = 110.5f;
constexpr int kBehindBlocks = -2;
constexpr int kTilesInRow = 4, kMargin = 2;

// A tile of the sheet and its quarter turns, as octal digits would say: turns, column, row.
using Tile = std::uint8_t;
constexpr Tile kPlainCells[] = {0x00, 0x08};

// Which tile an empty cell shows, by the kind of frame that it sees.
constexpr std::array<Tile, 48> kFrames{
    0x00, 0x08, 0x02, 0x42, 0x82, 0xc2, 0x13, 0x53, 0x03, 0x43, 0x83, 0xc3, 0x0b, 0x4b, 0x8b, 0xcb,
    0x0a, 0x4a, 0x8a, 0xca, 0x12, 0x52, 0x92, 0xd2, 0x1a, 0x5a, 0x9a, 0xda, 0x01, 0x41, 0x81, 0xc1,
    0x09, 0x49, 0x89, 0xc9, 0x11, 0x51, 0x19, 0x59, 0x99, 0xd9, 0x18, 0x1b, 0x5b, 0x9b, 0xdb, 0x10};

// The kind of frame, by which of the eight neighbours are full: from the row below, left to right, to the row
// above; the first one is the highest bit.
constexpr std::array<std::uint8_t, 256> kFrameKinds{
    0x00, 0x1f, 0x05, 0x05, 0x1c, 0x23, 0x05, 0x05, 0x04, 0x04, 0x0b, 0x0b, 0x12, 0x12, 0x0b, 0x0b,
    0x02, 0x14, 0x08, 0x08, 0x02, 0x14, 0x08, 0x08, 0x07, 0x07, 0x2c, 0x2c, 0x07, 0x07, 0x2c, 0x2c,
    0x1e, 0x22, 0x17, 0x17, 0x24, 0x29, 0x17, 0x17, 0x04, 0x04, 0x0b, 0x0b, 0x12, 0x12, 0x0b, 0x0b,
    0x10, 0x18, 0x0c, 0x0c, 0x10, 0x18, 0x0c, 0x0c, 0x07, 0x07, 0x2c, 0x2c, 0x07, 0x07, 0x2c, 0x2c,
    0x03, 0x11, 0x06, 0x06, 0x15, 0x19, 0x06, 0x06, 0x0a, 0x0a, 0x2b, 0x2b, 0x0e, 0x0e, 0x2b, 0x2b,
    0x09, 0x0d, 0x2d, 0x2d, 0x09, 0x0d, 0x2d, 0x2d, 0x2e, 0x2e, 0x2f, 0x2f, 0x2e, 0x2e, 0x2f, 0x2f,
    0x03, 0x11, 0x06, 0x06, 0x15, 0x19, 0x06, 0x06, 0x0a, 0x0a, 0x2b, 0x2b, 0x0e, 0x0e, 0x2b, 0x2b,
    0x09, 0x0d, 0x2d, 0x2d, 0x09, 0x0d, 0x2d, 0x2d, 0x2e, 0x2e, 0x2f, 0x2f, 0x2e, 0x2e, 0x2f, 0x2f,
    0x1d, 0x25, 0x13, 0x13, 0x20, 0x26, 0x13, 0x13, 0x16, 0x16, 0x0f, 0x0f, 0x1a, 0x1a, 0x0f, 0x0f,
    0x02, 0x14, 0x08, 0x08, 0x02, 0x14, 0x08, 0x08, 0x07, 0x07, 0x2c, 0x2c, 0x07, 0x07, 0x2c, 0x2c,
    0x21, 0x28, 0x1b, 0x1b, 0x27, 0x2a, 0x1b, 0x1b, 0x16, 0x16, 0x0f, 0x0f, 0x1a, 0x1a, 0x0f, 0x0f,
    0x10, 0x18, 0x0c, 0x0c, 0x10, 0x18, 0x0c, 0x0c, 0x07, 0x07, 0x2c, 0x2c, 0x07, 0x07, 0x2c, 0x2c,
    0x03, 0x11, 0x06, 0x06, 0x15, 0x19, 0x06, 0x06, 0x0a, 0x0a, 0x2b, 0x2b, 0x0e, 0x0e, 0x2b, 0x2b,
    0x09, 0x0d, 0x2d, 0x2d, 0x09, 0x0d, 0x2d, 0x2d, 0x2e, 0x2e, 0x2f, 0x2f, 0x2e, 0x2e, 0x2f, 0x2f,
    0x03, 0x11, 0x06, 0x06, 0x15, 0x19, 0x06, 0x06, 0x0a, 0x0a, 0x2b, 0x2b, 0x0e, 0x0e, 0x2b, 0x2b,
    0x09, 0x0d, 0x2d, 0x2d, 0x09, 0x0d, 0x2d, 0x2d, 0x2e, 0x2e, 0x2f, 0x2f, 0x2e, 0x2e, 0x2f, 0x2f};

// `y` counts upwards here, as meshes do.
bool IsFull(const Level& level, int x, int y) {
    return !level.IsHole(x, level.height - 1 - y);
}

std::uint8_t FullNeighbours(const Level& level, int x, int y) {
    int mask = 0;
    for (int dy = -1; dy <= 1; ++dy) {
        for (int dx = -1; dx <= 1; ++dx) {
            if (dx != 0 || dy != 0) mask = mask << 1 | (IsFull(level, x + dx, y + dy) ? 1 : 0);
        }
    }
    return static_cast<std::uint8_t>(mask);
}

void AddTile(engine::Mesh& mesh, int x, int y, Tile tile, int textureSize) {
    const auto texels = static_cast<float>(textureSize);
    const int tileSize = (textureSize - 2 * kMargin * kTilesInRow) / kTilesInRow;
    const auto edgeOf = [&](int index) {
        return static_cast<float>(kMargin + (tileSize + 2 * kMargin) * index);
    };
    const float left = edgeOf(tile >> 3 & 7) / texels, right = left + static_cast<float>(tileSize) / texels;
    const float top = 1 - edgeOf(tile & 7) / texels, bottom = top - static_cast<float>(tileSize) / texels;
    const engine::Vector2 corners[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};

    const int first = static_cast<int>(mesh.vertices.size());
    const auto cellX = static_cast<float>(x), cellY = static_cast<float>(y);
    for (const engine::Vector2 corner : {engine::Vector2{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        mesh.vertices.push_back({cellX + corner.x, cellY + corner.y, 0});
    }
    const int turns = tile >> 6;
    for (int i = 0; i < 4; ++i) mesh.uv.push_back(corners[(i + 4 - turns) % 4]);
    for (const int corner : {3, 1, 0, 3, 2, 1}) mesh.triangles.push_back(first + corner);
}

}  // namespace

engine::Mesh MakeTray(const Level& level, int textureSize) {
    engine::Mesh mesh;
    for (int y = -1; y <= level.height; ++y) {
        for (int x = -1; x <= level.width; ++x) {
            if (IsFull(level, x, y)) {
                AddTile(mesh, x, y, kPlainCells[(x + y) & 1], textureSize);
            } else if (const std::uint8_t neighbours = FullNeighbours(level, x, y)) {
                AddTile(mesh, x, y, kFrames[kFrameKinds[neighbours]], textureSize);
            }
        }
    }
    mesh.bounds = {-1, -1, static_cast<float>(level.width + 2), static_cast<float>(level.height + 2)};
    return mesh;
}

void PuzzleBackground::Initialize(PuzzleBoard* puzzleBoard) {
    if (puzzleBoard) mPuzzleBoard = puzzleBoard;
}

void PuzzleBackground::OnLoadedLevel() {
    OnClosedLevel();
    const Level* level = mPuzzleBoard ? mPuzzleBoard->CurrentLevel() : nullptr;
    const auto texture = engine::AssetSource::Get().Find<engine::Texture>("boards/textures/frame.png");
    if (!level || !texture) return;

    engine::SceneObject& object = engine::SceneObject::Create("background", &Object());
    object.SetLocalScale({kCellSize, kCellSize, kCellSize});
    object.SetLocalPosition({static_cast<float>(level->width) * -0.5f * kCellSize,
                             static_cast<float>(level->height) * -0.5f * kCellSize, 0});
    auto& renderer = object.AddComponent<engine::MeshRenderer>();
    renderer.mesh = std::make_shared<engine::Mesh>(MakeTray(*level, texture->Width()));
    renderer.sortingOrder = kBehindBlocks;
    renderer.materials.push_back(std::make_shared<engine::Material>());
    renderer.materials.back()->texture = texture;
    mGridMesh = &object;
}

void PuzzleBackground::OnClosedLevel() {
    if (mGridMesh) mGridMesh->Destroy();
}

}  // namespace game
