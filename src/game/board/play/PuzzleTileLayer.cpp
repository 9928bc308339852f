#include "game/board/play/PuzzleTileLayer.h"

#include <algorithm>

#include "game/board/level/Level.h"
#include "game/board/level/PuzzleLevelExtension.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/tables/BlockTables.h"

namespace game {

// --- Any of them

void PuzzleTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    currentLevel = nullptr;
    currentGrid = &puzzleGrid;
}

void PuzzleTileLayer::OnLevelLoad(const Level& level) {
    ClearLayers();
    currentLevel = &level;
    for (const TileLayer layer : layerTypes)
        TilesOf(layer).reserve(static_cast<std::size_t>(level.GetTileCount()));
}

void PuzzleTileLayer::ClearLayers() {
    ResetTiles(tileLayers);
}

bool PuzzleTileLayer::CreateLayerFromLevel(int x, int y) {
    for (const TileLayer layer : layerTypes) TilesOf(layer).push_back(CreateTileFromLevel(layer, x, y));
    return !layerTypes.empty();
}

Tile* PuzzleTileLayer::GetTile(TileLayer layer, int x, int y) const {
    const int index = currentLevel ? currentLevel->GetCoord(x, y) : -1;
    const Tiles& tiles = TilesOf(layer);
    return index >= 0 && static_cast<std::size_t>(index) < tiles.size()
               ? tiles[static_cast<std::size_t>(index)].Get()
               : nullptr;
}

bool PuzzleTileLayer::IsBuilt(TileLayer layer) const {
    return currentLevel && std::ranges::find(layerTypes, layer) != layerTypes.end();
}

// --- Blocks

void BlockTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    PuzzleTileLayer::Initialize(puzzleGrid);
    layerTypes = kBlockLayerTypes;
}

void BlockTileLayer::ClearLayers() {
    PuzzleTileLayer::ClearLayers();
    isExistGoalCollectBlock = false;
}

bool BlockTileLayer::CreateLayerFromLevel(int x, int y) {
    if (!PuzzleTileLayer::CreateLayerFromLevel(x, y)) return false;
    for (const TileLayer layer : layerTypes) {
        Tile* tile = GetTile(layer, x, y);
        if (!tile) continue;
        currentGrid->AddGroupTileMember(tile);
        if (tile->GetBlockSubType() == BlockSubType::GoalCollect) isExistGoalCollectBlock = true;
    }
    return true;
}

Tile* BlockTileLayer::CreateTileFromLevel(TileLayer layer, int x, int y) {
    const LevelTile* entry = IsBuilt(layer) ? currentLevel->GetTile(layer, x, y) : nullptr;
    if (!entry || entry->IsHole()) return nullptr;
    int index = entry->index;
    if (const auto* colored = dynamic_cast<const ColorTile*>(entry)) {
        const bool isRandom = IsRandomTileColor(entry);
        const BlockColor color = isRandom ? DrawColor(x, y) : colored->color;
        const Row<BlockData> row = GameTableManager::GetBlockDataByColor(color);
        if (!row) return nullptr;
        if (isRandom) index = row->index;
    }
    return currentGrid->CreateTileOnCell(layer, x, y, index, entry->group, entry->shield, false);
}

BlockColor BlockTileLayer::DrawColor(int x, int y) const {
    const auto at = [this](int cellX, int cellY) { return GetTile(TileLayer::Center, cellX, cellY); };
    std::vector<BlockColor> colors = currentLevel->availableColors;
    RemoveLineColor(at(x - 1, y), at(x - 2, y), colors);
    RemoveLineColor(at(x, y - 1), at(x, y - 2), colors);
    return game::DrawColor(*currentLevel, colors);
}

Tile* BlockTileLayer::CreateTileFromIndex(int x, int y, int index, int group, bool usePool) {
    const int cell = currentLevel ? currentLevel->GetCoord(x, y) : -1;
    Tiles& tiles = TilesOf(TileLayer::Center);
    if (cell < 0 || static_cast<std::size_t>(cell) >= tiles.size()) return nullptr;
    Tile* tile = currentGrid->CreateTileOnCell(TileLayer::Center, x, y, index, group, 0, usePool);
    if (!tile) return nullptr;
    engine::Ref<Tile>& place = tiles[static_cast<std::size_t>(cell)];
    if (place) place->Destroy(false, false);
    place = tile;
    currentGrid->AddGroupTileMember(tile);
    tile->PlaySpawn(true, true);
    return tile;
}

// --- Walls

void PartitionTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    PuzzleTileLayer::Initialize(puzzleGrid);
    layerTypes = kPartitionLayerTypes;
}

Tile* PartitionTileLayer::CreateTileFromLevel(TileLayer layer, int x, int y) {
    const LevelTile* entry = IsBuilt(layer) ? currentLevel->GetTile(layer, x, y) : nullptr;
    if (!entry || entry->IsHole()) return nullptr;
    return currentGrid->CreateTileOnCell(layer, x, y, entry->index, entry->group, entry->shield, false);
}

}  // namespace game
