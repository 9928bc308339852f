#pragma once

#include <memory>

#include "engine/core/Component.h"
#include "engine/core/Ref.h"
#include "engine/render/MeshRenderer.h"
#include "game/board/view/TileGrid.h"
#include "game/board/view/Tileset.h"

namespace game {

// The panel behind the blocks: a solid tile on every filled cell, and around them border tiles chosen by
// which of their eight neighbours are filled. One cell is one unit; the object's scale makes it a cell of the
// board.
class TileGridMesh final : public engine::Component {
  public:
    DESCRIBE(TileGridMesh, engine::Component)

    // A new object with the mesh, in the current scene. With borders the mesh reaches one cell beyond the
    // grid.
    static TileGridMesh* CreateInstance(std::shared_ptr<const Tileset> tiles, TileGrid grid, bool borderH,
                                        bool borderV);

    void UpdateMesh();  // from the grid and the tiles as they are now
    const TileGrid& Grid() const { return m_Grid; }
    void SetGrid(TileGrid grid);
    void SetTiles(std::shared_ptr<const Tileset> tiles);
    const engine::Mesh& GetMesh() const { return *m_Renderer->mesh; }
    engine::Material& Handle() const { return *m_Renderer->materials.front(); }  // its texture and colours
    int VertexCount() const { return static_cast<int>(GetMesh().vertices.size()); }
    bool IsValidTile(int x, int y) const { return x >= 0 && y >= 0 && x < m_Grid.W() && y < m_Grid.H(); }
    bool Visibility() const { return m_Renderer->IsEnabled(); }
    void SetVisibility(bool visible) { m_Renderer->SetEnabled(visible); }
    void Destroy();  // with its object, at once

    int PatchOffset = 0;  // added to the row when a solid tile is chosen

  private:
    void SetupTile(engine::Mesh& mesh, int x, int y, TileByte tile) const;

    std::shared_ptr<const Tileset> m_Tiles;
    TileGrid m_Grid{0, 0};
    bool m_BorderH = true, m_BorderV = true;
    engine::MeshRenderer* m_Renderer = nullptr;
};

}  // namespace game
