#include "game/board/play/PuzzleTileLayer.h"

#include <algorithm>

#include "game/board/level/Level.h"
#include "game/board/level/PuzzleLevelExtension.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/tables/BlockTables.h"

namespace game {

// --- All kinds of layers

void PuzzleTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    mCurrentLevel = nullptr;
    mCurrentGrid = &puzzleGrid;
}

void PuzzleTileLayer::OnLevelLoad(const Level& level) {
    ClearLayers();
    mCurrentLevel = &level;
    for (const TileLayer layer : mLayerTypes)
        TilesOf(layer).reserve(static_cast<std::size_t>(level.GetTileCount()));
}

void PuzzleTileLayer::ClearLayers() {
    ResetTiles(mTileLayers);
}

bool PuzzleTileLayer::CreateLayerFromLevel(int x, int y) {
    for (const TileLayer layer : mLayerTypes) TilesOf(layer).push_back(CreateTileFromLevel(layer, x, y));
    return !mLayerTypes.empty();
}

Tile* PuzzleTileLayer::GetTile(TileLayer layer, int x, int y) const {
    const int index = mCurrentLevel ? mCurrentLevel->GetCoord(x, y) : -1;
    const Tiles& tiles = TilesOf(layer);
    return index >= 0 && static_cast<std::size_t>(index) < tiles.size()
               ? tiles[static_cast<std::size_t>(index)].Get()
               : nullptr;
}

bool PuzzleTileLayer::IsBuilt(TileLayer layer) const {
    return mCurrentLevel && std::ranges::find(mLayerTypes, layer) != mLayerTypes.end();
}

// --- Blocks

void BlockTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    PuzzleTileLayer::Initialize(puzzleGrid);
    mLayerTypes = kBlockLayerTypes;
}

void BlockTileLayer::ClearLayers() {
    PuzzleTileLayer::ClearLayers();
    mHasGoalCollectBlock = false;
}

bool BlockTileLayer::CreateLayerFromLevel(int x, int y) {
    if (!PuzzleTileLayer::CreateLayerFromLevel(x, y)) return false;
    for (const TileLayer layer : mLayerTypes) {
        Tile* tile = GetTile(layer, x, y);
        if (!tile) continue;
        mCurrentGrid->AddGroupTileMember(tile);
        if (tile->GetBlockSubType() == BlockSubType::GoalCollect) mHasGoalCollectBlock = true;
    }
    return true;
}

Tile* BlockTileLayer::CreateTileFromLevel(TileLayer layer, int x, int y) {
    const LevelTile* entry = IsBuilt(layer) ? mCurrentLevel->GetTile(layer, x, y) : nullptr;
    if (!entry || entry->IsHole()) return nullptr;
    int index = entry->index;
    if (const auto* colored = dynamic_cast<const ColorTile*>(entry)) {
        const bool isRandom = IsRandomTileColor(entry);
        const BlockColor color = isRandom ? DrawColor(x, y) : colored->color;
        const Row<BlockData> row = GameTableManager::GetBlockDataByColor(color);
        if (!row) return nullptr;
        if (isRandom) index = row->index;
    }
    return mCurrentGrid->CreateTileOnCell(layer, x, y, index, entry->group, entry->shield, false);
}

BlockColor BlockTileLayer::DrawColor(int x, int y) const {
    const auto at = [this](int cellX, int cellY) { return GetTile(TileLayer::Center, cellX, cellY); };
    std::vector<BlockColor> colors = mCurrentLevel->availableColors;
    RemoveLineColor(at(x - 1, y), at(x - 2, y), colors);
    RemoveLineColor(at(x, y - 1), at(x, y - 2), colors);
    return game::DrawColor(*mCurrentLevel, colors);
}

Tile* BlockTileLayer::CreateTileFromIndex(int x, int y, int index, int group, bool usePool) {
    const int cell = mCurrentLevel ? mCurrentLevel->GetCoord(x, y) : -1;
    Tiles& tiles = TilesOf(TileLayer::Center);
    if (cell < 0 || static_cast<std::size_t>(cell) >= tiles.size()) return nullptr;
    Tile* tile = mCurrentGrid->CreateTileOnCell(TileLayer::Center, x, y, index, group, 0, usePool);
    if (!tile) return nullptr;
    engine::Ref<Tile>& place = tiles[static_cast<std::size_t>(cell)];
    if (place) place->Destroy(/*isExplosion=*/false, /*isScore=*/false);
    place = tile;
    mCurrentGrid->AddGroupTileMember(tile);
    tile->PlaySpawn();
    return tile;
}

// --- Walls

void PartitionTileLayer::Initialize(PuzzleTileGrid& puzzleGrid) {
    PuzzleTileLayer::Initialize(puzzleGrid);
    mLayerTypes = kPartitionLayerTypes;
}

Tile* PartitionTileLayer::CreateTileFromLevel(TileLayer layer, int x, int y) {
    const LevelTile* entry = IsBuilt(layer) ? mCurrentLevel->GetTile(layer, x, y) : nullptr;
    if (!entry || entry->IsHole()) return nullptr;
    return mCurrentGrid->CreateTileOnCell(layer, x, y, entry->index, entry->group, entry->shield, false);
}

}  // namespace game
