#include "game/board/play/matches/Match.h"

#include <algorithm>

#include "game/board/BoardHost.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

bool IsUncovered(const engine::Ref<Tile>& tile) {
    return IsLive(tile) && !tile->IsExistUpperTile();
}

}  // namespace

bool Match::AddTile(Tile* tile) {
    if (!IsLive(tile) || Contains(tile)) return false;
    tileObjects.push_back(tile);
    tileIndies.push_back(tile->BlockID);
    if (tile->CurrentShield > 0) includeShield = true;
    return true;
}

bool Match::AddRowTile(Tile* tile) {
    if (!AddTile(tile)) return false;
    ++matchCounts[0];
    return true;
}

bool Match::AddColumTile(Tile* tile) {
    if (!AddTile(tile)) return false;
    ++matchCounts[1];
    return true;
}

void Match::SetMatchCounts(const std::vector<int>& counts) {
    if (counts.size() >= 2) matchCounts = {counts[0], counts[1]};
}

bool Match::Contains(const Tile* tile) const {
    return std::ranges::any_of(tileObjects, [tile](const auto& object) { return object == tile; });
}

void Match::SetPosition(const Tile* tile) {
    if (!tile) return;
    if (tile->IsExistUpperTile()) {
        if (const Tile* near = NearTile(tile->mX, tile->mY)) tile = near;
    }
    centerX = tile->mX;
    centerY = tile->mY;
}

void Match::SetMatchPosition(const Level& level, const std::vector<int>& coordinates) {
    if (matchType == BlockMatchType::TShape || matchType == BlockMatchType::LShape) return;
    for (const int cell : coordinates) {
        const auto [x, y] = level.PlaceOf(cell);
        if (!IsMatchExistCoord(x, y)) continue;
        centerX = x;
        centerY = y;
        return;
    }
}

Tile* Match::NearTile(int x, int y) const {
    Tile* nearest = nullptr;
    for (const engine::Ref<Tile>& object : tileObjects) {
        Tile* tile = object.Get();
        if (!IsUncovered(tile)) continue;
        if (!nearest || tile->Distance(x, y) < nearest->Distance(x, y)) nearest = tile;
    }
    return nearest;
}

Tile* Match::LastTile() const {
    const auto last = std::find_if(tileObjects.rbegin(), tileObjects.rend(), &IsUncovered);
    return last == tileObjects.rend() ? nullptr : last->Get();
}

bool Match::IsMatchExistCoord(int x, int y) const {
    return std::ranges::any_of(tileObjects, [x, y](const engine::Ref<Tile>& tile) {
        return IsLive(tile) && tile->EqualCoord(x, y);
    });
}

int Match::GetCoord(const Level& level) const {
    return centerX + centerY * level.width;
}

Row<BlockMatchData> Match::FindMatchBlock() {
    const Row<BlockMatchData> pattern = GameTableManager::GetMatchData(*this);
    if (!pattern) return nullptr;
    priority = pattern->priority;
    matchIndex = pattern->index;
    if (const Row<BlockData> special = GameTableManager::GetMatchBlockData(*this))
        matchBlock = special->index;
    return pattern;
}

void Match::EnsureMatchBlock() {
    if (const Row<BlockMatchData> pattern = FindMatchBlock()) sound = pattern->sound;
    for (const engine::Ref<Tile>& tile : tileObjects) {
        if (IsLive(tile)) tile->AddFlag(TileFlags::Matching);
    }
}

void Match::ShowMatchFX() const {
    if (tileObjects.empty()) return;
    if (sound > 0) BoardHost::Get().PlaySound(sound);
    for (const engine::Ref<Tile>& tile : tileObjects) {
        if (!IsUncovered(tile)) continue;
        tile->AddFlag(TileFlags::Exploding);
        tile->ShowMatchingFx(1.0f);
    }
}

}  // namespace game
