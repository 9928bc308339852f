#include "game/board/view/TileGridMesh.h"

#include <array>

#include "engine/core/SceneObject.h"

namespace game {
namespace {

constexpr int kSortingOrder = -2;

// The neighbours of a cell, from the highest bit of its mask to the lowest.
constexpr std::array<int, 8> s_OffsetX{-1, 0, 1, -1, 1, -1, 0, 1};
constexpr std::array<int, 8> s_OffsetY{-1, -1, -1, 0, 0, 1, 1, 1};

int MaskOf(const TileGrid& grid, int x, int y) {
    int mask = 0;
    for (std::size_t i = 0; i < 8; ++i) {
        mask = mask << 1 | (grid.IsFilled(y + s_OffsetY[i], x + s_OffsetX[i]) ? 1 : 0);
    }
    return mask;
}

}  // namespace

TileGridMesh* TileGridMesh::CreateInstance(std::shared_ptr<const Tileset> tiles, TileGrid grid, bool borderH,
                                           bool borderV) {
    auto& object = engine::SceneObject::Create("TileGridMesh");
    auto& renderer = object.AddComponent<engine::MeshRenderer>();
    renderer.sortingOrder = kSortingOrder;
    renderer.materials.push_back(std::make_shared<engine::Material>());
    auto& mesh = object.AddComponent<TileGridMesh>();
    mesh.m_Renderer = &renderer;
    mesh.m_Grid = std::move(grid);
    mesh.m_BorderH = borderH;
    mesh.m_BorderV = borderV;
    mesh.SetTiles(std::move(tiles));
    return &mesh;
}

void TileGridMesh::SetGrid(TileGrid grid) {
    m_Grid = std::move(grid);
    UpdateMesh();
}

void TileGridMesh::SetTiles(std::shared_ptr<const Tileset> tiles) {
    m_Tiles = std::move(tiles);
    Handle().texture = m_Tiles->m_Texture;
    UpdateMesh();
}

void TileGridMesh::UpdateMesh() {
    auto mesh = std::make_shared<engine::Mesh>();
    const int borderX = m_BorderH ? 1 : 0, borderY = m_BorderV ? 1 : 0;
    for (int y = -borderY; y < m_Grid.H() + borderY; ++y) {
        for (int x = -borderX; x < m_Grid.W() + borderX; ++x) {
            if (m_Grid.IsFilled(y, x)) {
                SetupTile(*mesh, x, y, m_Tiles->GetSolid(x, y + PatchOffset));
            } else if (const int mask = MaskOf(m_Grid, x, y)) {
                SetupTile(*mesh, x, y, m_Tiles->GetEmpty(TileUtil::GetType(mask)));
            }
        }
    }
    mesh->bounds = {static_cast<float>(-borderX), static_cast<float>(-borderY),
                    static_cast<float>(m_Grid.W() + 2 * borderX),
                    static_cast<float>(m_Grid.H() + 2 * borderY)};
    m_Renderer->mesh = std::move(mesh);
}

void TileGridMesh::SetupTile(engine::Mesh& mesh, int x, int y, TileByte tile) const {
    const int first = static_cast<int>(mesh.vertices.size());
    const float left = static_cast<float>(x), bottom = static_cast<float>(y);
    for (const engine::Vector3 corner : {engine::Vector3{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}}) {
        mesh.vertices.push_back(corner + engine::Vector3{left, bottom, 0});
    }
    for (const int corner : {3, 1, 0, 3, 2, 1}) mesh.triangles.push_back(first + corner);

    const int row = tile & 7, column = tile >> 3 & 7, turns = tile >> 6;
    const Tileset& tiles = *m_Tiles;
    const float u0 = tiles.m_ScaleX * static_cast<float>(tiles.m_Margin1 + tiles.m_StepX * column);
    const float u1 = u0 + tiles.m_ScaleX * static_cast<float>(tiles.m_TileW);
    const float fromTop = tiles.m_ScaleY * static_cast<float>(tiles.m_Margin1 + tiles.m_StepY * row);
    const float top = 1 - fromTop, low = 1 - (fromTop + tiles.m_ScaleY * static_cast<float>(tiles.m_TileH));
    // The picture's corners in the order of the mesh's; each quarter turn moves them on by one.
    const std::array<engine::Vector2, 4> corners{{{u0, top}, {u1, top}, {u1, low}, {u0, low}}};
    for (int i = 0; i < 4; ++i) mesh.uv.push_back(corners[static_cast<std::size_t>((i + 4 - turns) % 4)]);
}

void TileGridMesh::Destroy() {
    Object().DestroyNow();
}

}  // namespace game
