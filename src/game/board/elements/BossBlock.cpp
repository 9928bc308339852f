#include "game/board/elements/BossBlock.h"

#include <algorithm>
#include <array>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/motion/Animator.h"
#include "game/board/elements/ColorChangeBlock.h"
#include "game/board/elements/OpenFruits.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/TilePools.h"

namespace game {
namespace {

const engine::DescribedClasses<UpperBossBlock, CenterBossBlock, LowerBossBlock> kClasses;

constexpr std::array kUnderLayers{TileLayer::Center, TileLayer::Lower, TileLayer::Lowest};
constexpr int kMostPooled = 10;

}  // namespace

// --- Its life

void BossBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) {
    LargeBlock::Create(board, x, y, index, group, shield, layer);
    mIgnoreGenerate = false;
    mGenerateTurnCount = mCumulativeTurnCount = 0;
    AllocCloneBlockPool();
    board.GetEvent<LevelRearrangeEndEvent>()->AddListener<&BossBlock::OnLevelWasRearranged>(*this);
}

void BossBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    SetActiveUnderLayerTiles(true);
    LargeBlock::Destroy(isExplosion, isScore);
}

void BossBlock::AllocCloneBlockPool() const {
    TilePools* pools = Board->GetTilePools();
    const Row<BlockData> clone = GameTableManager::GetBlockData(TileData.cloneBlockID);
    if (!pools || !clone) return;
    pools->AddPool(std::min(Board->CurrentLevel()->GetTileCount() / 4, kMostPooled), clone->resource);
}

// --- What lies below it

void BossBlock::OnLayerWasLoaded(Level& level) {
    LargeBlock::OnLayerWasLoaded(level);
    SetActiveUnderLayerTiles(false);
}

// A large block may stick out from under the boss, and then stays visible.
bool BossBlock::IsWhollyBelow(const Tile& tile) const {
    return std::ranges::all_of(tile.GetCoveredCells(), [this](int cell) {
        return std::ranges::find(GetCoveredCells(), cell) != GetCoveredCells().end();
    });
}

void BossBlock::SetActiveUnderLayerTiles(bool active) const {
    for (const int cell : GetCoveredCells()) {
        for (const TileLayer layer : kUnderLayers) {
            Tile* below = GetAvailableTile(Board->GetTile(layer, cell));
            if (below && below != this && IsWhollyBelow(*below)) below->SetVisible(active);
        }
    }
}

// --- Hits

int BossBlock::CalcExplodeDamage(int hitCount) {
    const int excess = LargeBlock::CalcExplodeDamage(hitCount);
    if (excess <= 0) mIgnoreGenerate = true;
    return excess;
}

// --- Its turn

void BossBlock::OnLevelWasRearranged(bool isPerformMove) {
    if (!isPerformMove || !IsAvailable()) return;
    const int turn = Board->CurrentTurnCount();
    if (turn == mGenerateTurnCount || ++mCumulativeTurnCount < TileData.intervalTurn) return;
    if (!mIgnoreGenerate && GenerateTiles()) OnAttack(BlockAnchor::Center);
    mGenerateTurnCount = turn;
    mIgnoreGenerate = false;
    mCumulativeTurnCount = 0;
}

void BossBlock::OnAttack(BlockAnchor /*dirType*/) {
    PlayRowEffect(TileData.attackFX);
    PlayAnimation(BlockAnimType::Attack, BlockAnchor::Left);
}

bool BossBlock::PlayAnimation(BlockAnimType animType, BlockAnchor dirType) {
    if (!LargeBlock::PlayAnimation(animType, dirType)) return false;
    if (animType == BlockAnimType::Attack) Animator->SetTrigger("Attack");
    return true;
}

void BossBlock::SortByDistance(std::vector<Tile*>& tiles) const {
    engine::Runtime::Get().random.Shuffle(tiles);
    std::ranges::stable_sort(tiles, {}, [this](const Tile* tile) { return Distance(tile->mX, tile->mY); });
}

bool BossBlock::GenerateTiles() {
    std::vector<int> cells;
    for (const Tile* tile : CollectGenerateTiles()) cells.push_back(tile->GetCoord());
    return LeaveClones(cells);
}

bool BossBlock::LeaveClones(const std::vector<int>& cells) const {
    int left = std::max(1, TileData.cloneBlockCount);
    bool madeAny = false;
    for (const int cell : cells) {
        const auto [x, y] = Board->CurrentLevel()->PlaceOf(cell);
        if (!Board->CreateTileFromIndex(x, y, TileData.cloneBlockID)) continue;
        madeAny = true;
        if (--left == 0) break;
    }
    return madeAny;
}

std::vector<Tile*> UpperBossBlock::CollectGenerateTiles() const {
    std::vector<Tile*> tiles;
    for (Tile* tile : Board->CenterLayer()) {
        if (GetAvailableTile(tile) && !tile->IsExistUpperTile() && !tile->IsGroupTile() &&
            tile->IsDestuctable() && !tile->IsHoleLike() && !dynamic_cast<ColorChangeBlock*>(tile) &&
            !InnerCoord(tile->mX, tile->mY)) {
            tiles.push_back(tile);
        }
    }
    SortByDistance(tiles);
    return tiles;
}

std::vector<Tile*> CenterBossBlock::CollectGenerateTiles() const {
    std::vector<Tile*> tiles = CollectOpenFruits(*Board);
    std::erase_if(tiles, [this](const Tile* tile) { return InnerCoord(tile->mX, tile->mY); });
    SortByDistance(tiles);
    return tiles;
}

namespace {

// Whether the boss can soil the ground of a cell: it must be clean, without a colour changer or a
// fixed, indestructible block on it.
bool IsReachable(const PuzzleBoard& board, int x, int y) {
    if (board.IsHoleTile(x, y) || GetAvailableTile(board.GetTile(TileLayer::Lower, x, y))) return false;
    Tile* center = board.GetCenterAvailableTile(x, y);
    Tile* upper = GetAvailableTile(board.GetTile(TileLayer::Upper, x, y));
    return !(center && center->IsHoleLike()) && !(upper && upper->IsHoleLike()) &&
           !dynamic_cast<ColorChangeBlock*>(center);
}

}  // namespace

bool LowerBossBlock::GenerateTiles() {
    const Level& level = *Board->CurrentLevel();
    std::vector<int> cells;
    for (int cell = 0; cell < level.GetTileCount(); ++cell) {
        const auto [x, y] = level.PlaceOf(cell);
        if (!InnerCoord(x, y) && IsReachable(*Board, x, y)) cells.push_back(cell);
    }
    engine::Runtime::Get().random.Shuffle(cells);
    std::ranges::stable_sort(cells, {}, [&](int cell) {
        const bool isHiding = GetAvailableTile(Board->GetTile(TileLayer::Lowest, cell));
        const auto [x, y] = level.PlaceOf(cell);
        return std::pair(!isHiding, Distance(x, y));
    });
    return LeaveClones(cells);
}

}  // namespace game
