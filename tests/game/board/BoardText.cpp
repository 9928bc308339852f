#include "game/board/BoardText.h"

#include <algorithm>
#include <vector>

#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleTileGrid.h"

namespace game {

std::string WriteBoard(const PuzzleTileGrid& grid, const BlockLetters& letters) {
    std::vector<std::vector<std::string>> rows;
    std::size_t widest = 1;
    for (int y = 0; grid.CellAt(0, y) >= 0; ++y) {
        rows.emplace_back();
        for (int x = 0; grid.CellAt(x, y) >= 0; ++x) {
            std::string cell = grid.IsHole(x, y) ? std::string(1, BlockLetters::kHole) : std::string();
            for (const TileLayer layer :
                 {TileLayer::Center, TileLayer::Upper, TileLayer::Lower, TileLayer::Lowest}) {
                const Tile* tile = GetAvailableTile(grid.GetTile(layer, x, y));
                if (!tile) continue;
                cell += letters.LetterOf(tile->BlockID);
                if (tile->GetHitCount() > 0) cell += std::to_string(tile->GetHitCount() + 1LL);
            }
            if (cell.empty()) cell = BlockLetters::kNothing;
            widest = std::max(widest, cell.size());
            rows.back().push_back(std::move(cell));
        }
    }

    std::string text;
    for (int y = 0; y < static_cast<int>(rows.size()); ++y) {
        std::string line, walls;
        for (int x = 0; x < static_cast<int>(rows[static_cast<std::size_t>(y)].size()); ++x) {
            const std::string& cell = rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)];
            line += cell + std::string(widest - cell.size(), ' ');
            line += grid.IsPartitionTile(TileLayer::Column, x, y) ? '|' : ' ';
            walls += (grid.IsPartitionTile(TileLayer::Row, x, y) ? '-' : ' ') + std::string(widest, ' ');
        }
        for (std::string* each : {&line, &walls}) {
            each->erase(each->find_last_not_of(' ') + 1);
            if (!each->empty()) text += *each + '\n';
        }
    }
    return text;
}

}  // namespace game
