#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "game/foundation/GenericExtensions.h"
#include "game/foundation/Math.h"
#include "game/tables/ConfigurationTables.h"

namespace game {
namespace {

template <class Vector>
bool IsNear(const Vector& a, const Vector& b) {
    return engine::Dot(a - b, a - b) < 1e-10f;
}

}  // namespace

void GameTableManager::LoadPuzzleTable() {
    AddTable<BlockData>("block.csv");
    LoadBlockMatchTable("block_match.csv");
    LoadBlockMixhintTable("block_mix_hint.csv");
    AddTable<BlockExplodeRangeData>("block_explode_range.csv");
    IndexBlocks();
}

// The patterns are only kept by type, never as a table.
bool GameTableManager::LoadBlockMatchTable(std::string_view fileName) {
    mBlockMatchs.Clear();
    const auto patterns = ReadTable<BlockMatchData>(fileName);
    if (!patterns) return false;
    for (const auto& [index, row] : *patterns) mBlockMatchs[row->type].push_back(row);
    return true;
}

bool GameTableManager::LoadBlockMixhintTable(std::string_view fileName) {
    AddTable<BlockMixhintData>(fileName);
    return true;
}

void GameTableManager::SetBlockMatches(std::span<const BlockMatchData> patterns) {
    mBlockMatchs.Clear();
    for (const BlockMatchData& pattern : patterns) {
        mBlockMatchs[pattern.type].emplace_back(std::make_shared<const BlockMatchData>(pattern));
    }
}

void GameTableManager::IndexBlocks() {
    mBlockColors.Clear();
    mBlockRecipes.Clear();
    for (const auto& [index, row] : RowsOf<BlockData>()) {
        if (row->type == BlockType::Normal) {
            mBlockColors.Add(row->color, index);
        } else if (row->matching >= 1 && !row->recipe.empty()) {
            mBlockRecipes[row->matching].push_back(row);
        }
    }
}

Row<BlockData> GameTableManager::GetBlockDataByColor(BlockColor color) const {
    const int* index = mBlockColors.Find(color);
    return index ? GetBlockData(*index) : nullptr;
}

std::optional<int> GameTableManager::GetBlockIndexByColor(BlockColor color) const {
    const int* index = mBlockColors.Find(color);
    return index ? std::optional(*index) : std::nullopt;
}

std::vector<int> GameTableManager::GetBlockIndexByType(BlockType type) const {
    std::vector<int> indexes;
    for (const auto& [index, row] : RowsOf<BlockData>()) {
        if (row->type == type) indexes.push_back(index);
    }
    return indexes;
}

Row<BlockMatchData> GameTableManager::GetMatchData(BlockMatchType type,
                                                   std::span<const int> matchCounts) const {
    static const Row<BlockMatchData> kNoPattern(std::make_shared<const BlockMatchData>(-1));
    const std::vector<Row<BlockMatchData>>* patterns = GetBlockMatchDatas(type);
    if (!patterns || matchCounts.size() < 2) return nullptr;

    const Row<BlockMatchData>* best = &kNoPattern;
    for (const Row<BlockMatchData>& pattern : *patterns) {
        if (pattern->coordinate.size() < 2) continue;
        const bool isWide = matchCounts[0] >= pattern->coordinate[0];
        const bool isHigh = matchCounts[1] >= pattern->coordinate[1];
        bool fits = false;
        switch (type) {
            case BlockMatchType::None: break;
            case BlockMatchType::Swap: fits = isWide || isHigh; break;
            case BlockMatchType::Horizontal: fits = isWide; break;
            case BlockMatchType::Vertical: fits = isHigh; break;
            default: fits = isWide && isHigh;
        }
        if (fits && pattern->priority >= (*best)->priority) best = &pattern;
    }
    return *best;
}

Row<BlockMatchData> GameTableManager::GetSwapMatchData() const {
    const std::vector<Row<BlockMatchData>>* patterns = GetBlockMatchDatas(BlockMatchType::Swap);
    return patterns ? patterns->front() : nullptr;
}

const std::vector<Row<BlockMatchData>>* GameTableManager::GetBlockMatchDatas(BlockMatchType type) const {
    return mBlockMatchs.Find(type);
}

Row<BlockData> GameTableManager::GetMatchBlockData(int matchIndex, std::span<const int> blockIds) const {
    const RowList<BlockData>* candidates = mBlockRecipes.Find(matchIndex);
    if (!candidates) return nullptr;
    for (const Row<BlockData>& row : *candidates) {
        if (row->recipe[0] <= 0) return row;
        std::vector<int> matched(blockIds.begin(), blockIds.end());
        const bool hasAll = std::ranges::all_of(row->recipe, [&](int ingredient) {
            const auto found = std::ranges::find(matched, ingredient);
            if (found == matched.end()) return false;
            matched.erase(found);
            return true;
        });
        if (hasAll) return row;
    }
    return nullptr;
}

Row<BlockMixhintData> GameTableManager::GetMixhintData(int mixA, int mixB) const {
    for (const auto& [index, row] : RowsOf<BlockMixhintData>()) {
        if (row->mixA == mixA && row->mixB == mixB) return row;
    }
    return nullptr;
}

bool GameTableManager::IsSelfExplodeRange(int explodeRangeIndex) const {
    const Row<BlockExplodeRangeData> row = FindNullableData<BlockExplodeRangeData>(explodeRangeIndex);
    if (!row) return false;
    const auto& areas = row->coordinate1;
    const auto& cells = row->coordinate2;
    if (areas.size() == 1 && cells.empty()) return IsNear(areas[0], {0, 1, 0, 1});
    return areas.empty() && cells.size() == 1 && IsNear(cells[0], {0, 0});
}

ComplimentType GameTableManager::GetComplimentTypeByCount(int consecutiveCount) const {
    if (consecutiveCount <= 0 || !SystemConf || SystemConf->complimentComboCounts.size() < 4) {
        return ComplimentType::None;
    }
    for (int grade = 4; grade > 0; --grade) {
        if (consecutiveCount >= SystemConf->complimentComboCounts[static_cast<std::size_t>(grade - 1)]) {
            return static_cast<ComplimentType>(grade);
        }
    }
    return ComplimentType::None;
}

int GameTableManager::GetComplimentTypeByScore(ComplimentType type) const {
    const int position = static_cast<int>(type) - 1;
    if (!SystemConf || !IsInOfRange(SystemConf->complimentComboScores, position)) return 0;
    return SystemConf->complimentComboScores[static_cast<std::size_t>(position)];
}

int GameTableManager::RainbowSpecialBlocksSwapingCount(int totalCount) const {
    if (totalCount <= 0) return 0;
    const bool hasRatio = SystemConf && SystemConf->rainbowSpecialBlocksRatio > 0;
    const bool hasLimit = SystemConf && SystemConf->rainbowSpecialBlocksCount > 0;
    const float ratio = hasRatio ? SystemConf->rainbowSpecialBlocksRatio : 0.2f;
    const int limit = hasLimit ? SystemConf->rainbowSpecialBlocksCount : 7;
    return std::clamp(Math::RoundFromZeroToInt(ratio * static_cast<float>(totalCount)), 1, limit);
}

int GameTableManager::RainbowSpecialBlocksRandomMatch(int blockID, engine::Random& random) const {
    if (!SystemConf || SystemConf->rainbowSpecialBlocksMatchs.empty()) return blockID;
    const std::vector<int>& blocks = SystemConf->rainbowSpecialBlocksMatchs;
    return blockID == 0 || Contains(blocks, blockID) ? GetRandomItem(blocks, random) : blockID;
}

int GameTableManager::GetContsDefeatsBonusProb(int defeatCount) const {
    if (!SystemConf || SystemConf->contsDefeatsBonusProb.size() < 2) return 0;
    const int beyond = defeatCount - SystemConf->contsDefeatsCntRange;
    if (beyond < 0) return 0;
    const int step = SystemConf->contsDefeatsBonusProb[0], most = SystemConf->contsDefeatsBonusProb[1];
    return std::min(step * (beyond / std::max(SystemConf->contsDefeatsCnt, 1) + 1), most);
}

}  // namespace game
