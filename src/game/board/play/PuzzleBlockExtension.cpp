#include "game/board/play/PuzzleBlockExtension.h"

#include <algorithm>

#include "game/board/play/PuzzleBoard.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

int EntryAt(const std::vector<int>& entries, int position) {
    return position >= 0 && position < static_cast<int>(entries.size())
               ? entries[static_cast<std::size_t>(position)]
               : 0;
}

bool Overlap(const Match& a, const Match& b) {
    return std::ranges::any_of(a.tileObjects,
                               [&b](const engine::Ref<Tile>& tile) { return b.Contains(tile.Get()); });
}

}  // namespace

BlockAnchor GetDirection(int x1, int y1, int x2, int y2) {
    const BlockAnchor horizontal = x2 > x1   ? BlockAnchor::Right
                                   : x2 < x1 ? BlockAnchor::Left
                                             : BlockAnchor::Center;
    const BlockAnchor vertical = y2 < y1   ? BlockAnchor::Top
                                 : y2 > y1 ? BlockAnchor::Bottom
                                           : BlockAnchor::Center;
    return static_cast<BlockAnchor>(static_cast<int>(horizontal) | static_cast<int>(vertical));
}

BlockAnchor GetDirection(const Tile* tile, int x, int y) {
    return tile ? GetDirection(tile->mX, tile->mY, x, y) : BlockAnchor::Center;
}

Tile* GetMatchableColorBlock(const std::vector<Match>& matches, const PuzzleBoard& board, int x, int y) {
    Tile* tile = board.GetCenterTile(x, y);
    const BlockColor color = GetMatchBlockColor(tile);
    return color != BlockColor::None && IsMatchableBlock(matches, board, color, x, y) ? tile : nullptr;
}

bool IsMatchableBlock(const std::vector<Match>& matches, const PuzzleBoard& board, BlockColor color, int x,
                      int y) {
    Tile* tile = board.GetCenterTile(x, y);
    return GetMatchBlockColor(tile) == color &&
           std::ranges::none_of(matches, [tile](const Match& match) { return match.Contains(tile); });
}

int GetSpecialMatchCount(const std::vector<Match>& matches) {
    return static_cast<int>(std::ranges::count_if(matches, &Match::IsMatchCompleted));
}

void AddMatch(std::vector<Match>& to, Match from) {
    if (from.tileObjects.empty()) return;
    const bool isRefused = std::ranges::any_of(
        to, [&from](const Match& match) { return match.priority >= from.priority && Overlap(match, from); });
    if (isRefused) return;
    std::erase_if(to, [&from](const Match& match) { return Overlap(match, from); });
    to.push_back(std::move(from));
}

void AddMatches(std::vector<Match>& to, std::vector<Match> from) {
    if (to.empty()) {
        to = std::move(from);
        return;
    }
    for (Match& match : from) AddMatch(to, std::move(match));
}

void SortMatches(std::vector<Match> matches, std::vector<Match>& threeMatches,
                 std::vector<Match>& specialMatches) {
    for (Match& match : matches) {
        (match.IsMatchCompleted() ? specialMatches : threeMatches).push_back(std::move(match));
    }
}

bool IsMultipleSize(const BlockData& row) {
    return row.size.size() >= 2 && (row.size[0] > 1 || row.size[1] > 1);
}

int GetTransitionAnimStep(const BlockData& row, int step) {
    return EntryAt(row.transitionAnimStep, step - 1);
}
int GetTransitionFX(const BlockData& row, int step) {
    return EntryAt(row.transitionFX, step - 1);
}
int GetExplodeFX(const BlockData& row, int explodeStep) {
    return EntryAt(row.explodeFX, explodeStep);
}
int GetDamageFX(const BlockData& row, int damageStep) {
    return EntryAt(row.damageFX, damageStep);
}

}  // namespace game
