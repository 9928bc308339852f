#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace game {

// Which cells of a board are filled. Row 0 is the lowest, as in all that is drawn.
class TileGrid {
  public:
    TileGrid(int tilesX, int tilesY, bool value = false)
        : m_TilesX(tilesX),
          m_TilesY(tilesY),
          m_Grid(static_cast<std::size_t>(tilesX) * static_cast<std::size_t>(tilesY), value) {}

    int W() const { return m_TilesX; }
    int H() const { return m_TilesY; }
    bool Get(int row, int column) const { return m_Grid.at(IndexOf(row, column)) != 0; }
    void Set(int row, int column, bool filled) { m_Grid.at(IndexOf(row, column)) = filled; }
    bool IsFilled(int row, int column) const {  // false outside
        return row >= 0 && column >= 0 && row < m_TilesY && column < m_TilesX && Get(row, column);
    }

  private:
    std::size_t IndexOf(int row, int column) const {
        return static_cast<std::size_t>(row) * static_cast<std::size_t>(m_TilesX) +
               static_cast<std::size_t>(column);
    }

    int m_TilesX, m_TilesY;
    std::vector<std::uint8_t> m_Grid;
};

}  // namespace game
