#include "game/board/play/PuzzleBoard.h"

#include <algorithm>

#include "engine/core/SceneObject.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/tables/BlockTables.h"

// The board as others see it: its neighbours, its cells, and searches for blocks. Without a grid, a stage or
// a level there is nothing to find.

namespace game {

// --- Neighbours

PuzzleBoardScroller* PuzzleBoard::CurrentPuzzleScroller() const {
    return mStage ? mStage->CurrentScroller() : nullptr;
}
IPuzzleScreen* PuzzleBoard::CurrentPuzzleScreen() const {
    return mStage ? mStage->CurrentScreen() : nullptr;
}
GameState* PuzzleBoard::CurrentGameState() const {
    return mStage ? mStage->CurrentScore() : nullptr;
}
int PuzzleBoard::CurrentTurnCount() const {
    return mStage ? mStage->CurrentLimit() : 0;
}
FxPools* PuzzleBoard::GetFXPools() const {
    return mGrid ? mGrid->GetFXPools() : nullptr;
}
TilePools* PuzzleBoard::GetTilePools() const {
    return mGrid ? mGrid->GetTilePools() : nullptr;
}

// --- Cells

Tile* PuzzleBoard::GetTile(TileLayer layer, int x, int y) const {
    return mGrid ? mGrid->GetTile(layer, x, y) : nullptr;
}
Tile* PuzzleBoard::GetTile(TileLayer layer, int cell) const {
    return mGrid ? mGrid->GetTile(layer, cell) : nullptr;
}
Tile* PuzzleBoard::GetTopLayerTile(int x, int y) const {
    return mGrid ? mGrid->GetTopLayerTile(x, y) : nullptr;
}
Tile* PuzzleBoard::GetTopLayerTile(int cell) const {
    return mGrid ? mGrid->GetTopLayerTile(cell) : nullptr;
}
Tile* PuzzleBoard::GetCenterTile(int x, int y) const {
    return GetTile(TileLayer::Center, x, y);
}
Tile* PuzzleBoard::GetCenterAvailableTile(int x, int y) const {
    return GetAvailableTile(GetCenterTile(x, y));
}
Tile* PuzzleBoard::GetCenterAvailableTile(int cell) const {
    return GetAvailableTile(GetTile(TileLayer::Center, cell));
}
std::span<Tile* const> PuzzleBoard::GetLayer(TileLayer layer) const {
    return mGrid ? mGrid->GetTileLayer(layer) : std::span<Tile* const>{};
}
std::span<Tile* const> PuzzleBoard::CenterLayer() const {
    return GetLayer(TileLayer::Center);
}
std::optional<engine::Vector3> PuzzleBoard::GetTilePos(int x, int y) const {
    return mGrid ? mGrid->GetTilePos(x, y) : std::nullopt;
}
std::optional<engine::Vector3> PuzzleBoard::GetTilePos(int cell) const {
    return mGrid ? mGrid->GetTilePos(cell) : std::nullopt;
}
float PuzzleBoard::GetTileSize() const {
    return mGrid ? mGrid->TileSize() : 0;
}
void PuzzleBoard::SetTile(TileLayer layer, Tile* tile, int x, int y, bool coordinate) {
    if (mGrid) mGrid->SetTile(layer, tile, x, y, coordinate);
}
void PuzzleBoard::SetCenterTile(Tile* tile, int x, int y, bool coordinate) {
    SetTile(TileLayer::Center, tile, x, y, coordinate);
}
void PuzzleBoard::SetCenterTile(Tile* tile, int cell, bool coordinate) {
    if (!mLevel) return;
    const auto [x, y] = mLevel->PlaceOf(cell);
    SetCenterTile(tile, x, y, coordinate);
}
void PuzzleBoard::RemoveTile(TileLayer layer, Tile* tile) {
    if (mGrid) mGrid->RemoveTile(layer, tile);
}
void PuzzleBoard::RemoveGroupTileList(Tile* tile) {
    if (mGrid) mGrid->RemoveGroupTileList(tile);
}
void PuzzleBoard::RemoveGroupTileMember(Tile* tile) {
    if (mGrid) mGrid->RemoveGroupTileMember(tile);
}
Tile* PuzzleBoard::CreateTileFromIndex(int x, int y, int index, int group, bool usePool, bool playSpawn) {
    return mGrid ? mGrid->CreateTileFromIndex(x, y, index, group, usePool, playSpawn) : nullptr;
}
Tile* PuzzleBoard::CreateTileFromColor(int x, int y, int group, int shield, BlockColor color, bool usePool) {
    return mGrid ? mGrid->CreateTileFromColor(x, y, color, group, shield, usePool) : nullptr;
}
bool PuzzleBoard::IsEmptyTile(TileLayer layer, int x, int y, bool available) const {
    return !mGrid || mGrid->IsEmptyTile(layer, x, y, available);
}
bool PuzzleBoard::IsHoleTile(int x, int y) const {
    return !mLevel || mLevel->IsHole(x, y);
}
bool PuzzleBoard::IsMoveableTile(int x, int y) const {
    return mGrid && mGrid->IsMoveableTile(x, y);
}
bool PuzzleBoard::IsWallTile(BlockAnchor anchor, int x, int y) const {
    return mGrid && mGrid->IsWallTile(anchor, x, y);
}
bool PuzzleBoard::HasGroupTiles() const {
    return mGrid && !mGrid->GetTileGroups().empty();
}

bool PuzzleBoard::IsMoveableCoord(TileLayer layer, int x, int y) const {
    if (!mGrid || mGrid->IsHole(x, y)) return false;
    const Tile* tile = GetAvailableTile(mGrid->GetTile(layer, x, y));
    return !tile || tile->IsMoveable();
}

bool PuzzleBoard::IsConcreteTile(int x, int y) const {
    if (!mGrid || mGrid->IsHole(x, y)) return true;
    const Tile* tile = GetCenterAvailableTile(x, y);
    if (!tile) tile = GetAvailableTile(mGrid->GetTile(TileLayer::Upper, x, y));
    return tile && !tile->IsMoveable();
}

engine::Vector4 PuzzleBoard::GetGridCoordinate(engine::Vector4 span, int x, int y) const {
    return mLevel ? mLevel->GetGridCoordinate(span, x, y) : engine::Vector4{};
}
void PuzzleBoard::SetPosition(engine::Vector3 position) {
    Object().SetLocalPosition(position);
}
engine::Vector3 PuzzleBoard::GetPosition() const {
    return Object().LocalPosition();
}

// --- Searches

bool PuzzleBoard::IsAvailableColor(Tile* tile) const {
    const BlockColor color = GetMatchBlockColor(tile);
    return color != BlockColor::None && mLevel && mLevel->IsAvailableColor(color);
}

std::vector<Tile*> PuzzleBoard::CollectTilesByID(int collectID, bool isBaseID) const {
    std::vector<Tile*> found;
    const Row<BlockData> row = GameTableManager::GetBlockData(collectID);
    if (!row) return found;
    for (Tile* tile : GetLayer(row->layer)) {
        if (!GetAvailableTile(tile)) continue;
        if (tile->BlockID == collectID || (isBaseID && tile->BaseID == collectID)) found.push_back(tile);
    }
    return found;
}

std::optional<std::vector<Tile*>> PuzzleBoard::CollectTilesByType(BlockType collectType) const {
    if (collectType == BlockType::Empty || collectType == BlockType::Hole) return std::nullopt;
    std::vector<Tile*> found;
    for (Tile* tile : CenterLayer()) {
        if (GetAvailableTile(tile) && tile->GetBlockType() == collectType) found.push_back(tile);
    }
    return found;
}

template <class Test>
std::vector<Tile*> PuzzleBoard::CollectTopLayerTiles(bool isAvailableColorCheck, Test test) const {
    std::vector<Tile*> found;
    if (!mLevel) return found;
    for (int y = 0; y < mLevel->height; ++y) {
        for (int x = 0; x < mLevel->width; ++x) {
            Tile* tile = GetTopLayerTile(x, y);
            if (!tile || (isAvailableColorCheck && !IsAvailableColor(tile))) continue;
            if (test(*tile)) found.push_back(tile);
        }
    }
    return found;
}

std::vector<Tile*> PuzzleBoard::CollectTopLayerTilesByColor(std::span<const BlockColor> collectColors,
                                                            bool isAvailableColorCheck) const {
    return CollectTopLayerTiles(isAvailableColorCheck, [collectColors](const Tile& tile) {
        return std::ranges::count(collectColors, tile.TileData.color) > 0;
    });
}

std::vector<Tile*> PuzzleBoard::CollectTopLayerTilesByTypes(std::span<const BlockType> collectTypes,
                                                            bool isAvailableColorCheck) const {
    return CollectTopLayerTiles(isAvailableColorCheck, [collectTypes](const Tile& tile) {
        return std::ranges::count(collectTypes, tile.GetBlockType()) > 0;
    });
}

std::vector<Tile*> PuzzleBoard::CollectTopLayerTilesBySubTypes(std::span<const BlockSubType> collectTypes,
                                                               bool isAvailableColorCheck) const {
    return CollectTopLayerTiles(isAvailableColorCheck, [collectTypes](const Tile& tile) {
        return std::ranges::count(collectTypes, tile.GetBlockSubType()) > 0;
    });
}

std::vector<Tile*> PuzzleBoard::CollectTopLayerTilesByID(int collectID) const {
    return CollectTopLayerTiles(false, [collectID](const Tile& tile) { return tile.BlockID == collectID; });
}

std::vector<Tile*> PuzzleBoard::CollectTopLayerTilesByTypesMinMax(std::span<const BlockType> collectTypes,
                                                                  bool isMax,
                                                                  bool isAvailableColorCheck) const {
    engine::OrderedMap<BlockColor, std::vector<Tile*>> groups;  // in the order in which colours are met
    for (Tile* tile : CollectTopLayerTilesByTypes(collectTypes, isAvailableColorCheck)) {
        groups[GetMatchBlockColor(tile)].push_back(tile);
    }
    std::vector<Tile*> best;
    for (auto& [color, group] : groups) {
        if (best.empty() || (isMax ? group.size() > best.size() : group.size() < best.size())) best = group;
    }
    return best;
}

}  // namespace game
