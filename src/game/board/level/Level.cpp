#include "game/board/level/Level.h"

#include <algorithm>
#include <array>

#include "game/foundation/GenericExtensions.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

constexpr std::array kStack{TileLayer::Upper, TileLayer::Center, TileLayer::Lower, TileLayer::Lowest};

bool IsInside(int index, std::size_t count) {
    return index >= 0 && static_cast<std::size_t>(index) < count;
}

}  // namespace

void Level::Reset() {
    for (const std::unique_ptr<Goal>& goal : goals) goal->Reset();
}

void Level::CheckGoalsBaseId() {
    for (const std::unique_ptr<Goal>& goal : goals) {
        if (auto* collect = dynamic_cast<CollectBlockGoal*>(goal.get())) collect->isBase = true;
    }
}

// --- Cells ------------------------------------------------------------------------------------------------

std::optional<std::pair<int, int>> Level::GetCoordToXY(int coord) const {
    if (coord < 0 || coord >= GetTileCount()) return std::nullopt;
    return PlaceOf(coord);
}

const LevelTile* Level::GetTile(TileLayer layer, int index) const {
    const auto* tiles = GetTileLayer(layer);
    return tiles && IsInside(index, tiles->size()) ? (*tiles)[static_cast<std::size_t>(index)].get()
                                                   : nullptr;
}

const LevelTile* Level::GetTopLayerTile(int index) const {
    for (const TileLayer layer : kStack) {
        if (const LevelTile* tile = GetTile(layer, index)) return tile;
    }
    return nullptr;
}

bool Level::IsInOfRange(int index) const {
    const auto* center = GetTileLayer(TileLayer::Center);
    return center && IsInside(index, center->size());
}

bool Level::IsHole(int index) const {
    const LevelTile* tile = GetTile(TileLayer::Center, index);
    return tile && tile->index == 0;
}

bool Level::IsHole(int x, int y) const {
    const int index = GetCoord(x, y);
    return index < 0 || IsHole(index);
}

bool Level::IsGroup(int index) const {
    if (IsHole(index)) return false;
    return std::ranges::any_of(tileLayers, [&](const auto& layer) {
        const LevelTile* tile = GetTile(layer.key, index);
        return tile && tile->group > 0;
    });
}

int Level::GetFirstColumn(int x) const {
    for (int y = 0; y < height; ++y) {
        if (!IsHole(x, y)) return y;
    }
    return -1;
}

engine::Vector4 Level::GetGridCoordinate(engine::Vector4 area, int x, int y) const {
    const auto cover = [](float offset, float reach, int at, int count) {
        const int lines = static_cast<int>(reach);
        if (lines < 0) return std::pair(0, count);
        const int center = std::clamp(at + static_cast<int>(offset), 0, count);
        return std::pair(std::clamp(center + 1 - lines, 0, count), std::clamp(center + lines, 0, count));
    };
    const auto [minX, maxX] = cover(area.x, area.y, x, width);
    const auto [minY, maxY] = cover(area.z, area.w, y, height);
    return {static_cast<float>(minX), static_cast<float>(maxX), static_cast<float>(minY),
            static_cast<float>(maxY)};
}

// --- Spawners, posts, collect blocks ----------------------------------------------------------------------

bool Level::IsSpawner(int index) const {
    if (IsHole(index)) return false;
    return std::ranges::any_of(spawnerGroups,
                               [&](const auto& group) { return Contains(group.value, index); });
}

bool Level::IsColorSpawner(int index) const {
    if (IsHole(index)) return false;
    return std::ranges::any_of(spawnerGroups, [&](const auto& group) {
        return Contains(group.value, index) && GetSpawnerFromGroup(group.key);
    });
}

const LevelSpawner* Level::GetSpawnerFromGroup(int groupID) const {
    for (const std::unique_ptr<LevelSpawner>& spawner : spawners) {
        if (spawner && spawner->groupID == groupID && dynamic_cast<const ColorLevelSpawner*>(spawner.get())) {
            return spawner.get();
        }
    }
    return nullptr;
}

std::optional<std::vector<int>> Level::GetTileSpawnerGroups(int index) const {
    if (IsHole(index)) return std::nullopt;
    std::vector<int> groups;
    for (const auto& [group, cells] : spawnerGroups) {
        if (Contains(cells, index)) groups.push_back(group);
    }
    return groups;
}

bool Level::IsGoalpost(int index) const {
    return !IsHole(index) && Contains(goalposts, index);
}

bool Level::IsCollectInRange(int index) const {
    const auto* lowest = GetTileLayer(TileLayer::Lowest);
    if (IsHole(index) || !lowest || !IsInside(index, lowest->size())) return false;
    return std::ranges::any_of(*lowest, [&](const std::unique_ptr<LevelTile>& tile) {
        const BlockData* row = tile ? GameTableManager::GetBlockData(tile->index) : nullptr;
        if (!row || row->sub != BlockSubType::PieceCollect) return false;
        const auto* collect = dynamic_cast<const CollectTile*>(tile.get());
        return collect && collect->IsCollectInRange(index, *this);
    });
}

// --- Colours ----------------------------------------------------------------------------------------------

bool Level::IsAvailableColor(BlockColor color) const {
    return Contains(availableColors, color);
}

std::vector<int> Level::GetAvailableColorIndies() const {
    std::vector<int> blocks;
    for (const BlockColor color : availableColors) {
        const std::optional<int> block = GameTableManager::GetBlockIndexByColor(color);
        if (block) AddIfNotContains(blocks, *block);
    }
    return blocks;
}

// --- Editing ----------------------------------------------------------------------------------------------

void Level::ClearEntry(TileLayer layer, int index) {
    auto* tiles = tileLayers.Find(layer);
    if (tiles && IsInside(index, tiles->size())) (*tiles)[static_cast<std::size_t>(index)].reset();
}

bool Level::AddTile(TileLayer layer, std::unique_ptr<LevelTile> tile) {
    auto* tiles = tileLayers.Find(layer);
    if (!tiles) return false;
    tiles->push_back(std::move(tile));
    return true;
}

bool Level::SetTile(TileLayer layer, int index, std::unique_ptr<LevelTile> tile) {
    auto* tiles = tileLayers.Find(layer);
    if (!tiles || !IsInside(index, tiles->size())) return false;
    if (dynamic_cast<const HoleTile*>(tile.get())) {
        RemoveTileGoalpost(index);
        RemoveTileSpanwerGroup(index, 0);
        for (const TileLayer other : {TileLayer::Upper, TileLayer::Lower, TileLayer::Lowest}) {
            ClearEntry(other, index);
        }
    }
    (*tiles)[static_cast<std::size_t>(index)] = std::move(tile);
    return true;
}

bool Level::SetEmptyTile(int index) {
    if (!IsInOfRange(index)) return false;
    for (const auto& layer : tileLayers) ClearEntry(layer.key, index);
    return true;
}

bool Level::RemoveTileLayer(TileLayer layer, int index) {
    if (!IsInOfRange(index)) return false;
    if (layer == TileLayer::All) {
        for (const TileLayer each : kStack) ClearEntry(each, index);
    } else {
        ClearEntry(layer, index);
    }
    return true;
}

void Level::SetTileSpawnerGroup(int index, int group) {
    if (IsHole(index) || group <= 0) return RemoveTileSpanwerGroup(index, 0);
    AddIfNotContains(spawnerGroups[group], index);
}

void Level::RemoveTileSpanwerGroup(int index, int group) {
    const bool isAll = group < 1;
    std::vector<int> emptied;
    for (auto& [each, cells] : spawnerGroups) {
        if (!isAll && each != group) continue;
        const bool removed = std::erase(cells, index) > 0;
        if (cells.empty() && (removed || isAll)) emptied.push_back(each);
    }
    for (const int each : emptied) spawnerGroups.Remove(each);
}

void Level::SetDefaultSpawnerGroup(int groupID) {
    if (spawnerGroups.Contains(groupID)) return;
    std::vector<int>& cells = spawnerGroups[groupID];
    for (int x = 0; x < width; ++x) cells.push_back(x);
}

void Level::SetTileGoalpost(int index) {
    if (IsHole(index)) return RemoveTileGoalpost(index);
    AddIfNotContains(goalposts, index);
}

void Level::RemoveTileGoalpost(int index) {
    std::erase(goalposts, index);
}

}  // namespace game
