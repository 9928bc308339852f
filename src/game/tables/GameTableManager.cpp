#include "game/tables/GameTableManager.h"

#include <algorithm>

namespace game {

GameTableManager& GameTableManager::Instance() {
    static GameTableManager instance;
    return instance;
}

void GameTableManager::Clear() {
    mTableMap.clear();
    mBlockColors.Clear();
    mBlockMatchs.Clear();
    mBlockRecipes.Clear();
}

void GameTableManager::SetBlockMatches(std::span<const BlockMatchData> patterns) {
    mBlockMatchs.Clear();
    for (const BlockMatchData& pattern : patterns) mBlockMatchs[pattern.type].push_back(pattern);
}

void GameTableManager::IndexBlocks() {
    mBlockColors.Clear();
    mBlockRecipes.Clear();
    const Rows<BlockData>* blocks = FindTable<BlockData>();
    if (!blocks) return;
    for (const auto& [index, row] : *blocks) {
        if (row.type == BlockType::Normal) {
            mBlockColors.Add(row.color, index);
        } else if (row.matching >= 1 && !row.recipe.empty()) {
            mBlockRecipes[row.matching].push_back(index);
        }
    }
}

const BlockData* GameTableManager::GetBlockDataByColor(BlockColor color) const {
    const int* index = mBlockColors.Find(color);
    return index ? GetBlockData(*index) : nullptr;
}

std::optional<int> GameTableManager::GetBlockIndexByColor(BlockColor color) const {
    const int* index = mBlockColors.Find(color);
    return index ? std::optional(*index) : std::nullopt;
}

std::vector<int> GameTableManager::GetBlockIndexByType(BlockType type) const {
    std::vector<int> indexes;
    const Rows<BlockData>* blocks = FindTable<BlockData>();
    if (!blocks) return indexes;
    for (const auto& [index, row] : *blocks) {
        if (row.type == type) indexes.push_back(index);
    }
    return indexes;
}

std::optional<BlockMatchData> GameTableManager::GetMatchData(BlockMatchType type,
                                                             std::span<const int> matchCounts) const {
    const std::vector<BlockMatchData>* patterns = GetBlockMatchDatas(type);
    if (!patterns || matchCounts.size() < 2) return std::nullopt;

    BlockMatchData best;
    best.priority = -1;
    for (const BlockMatchData& pattern : *patterns) {
        if (pattern.coordinate.size() < 2) continue;
        const bool isWide = matchCounts[0] >= pattern.coordinate[0];
        const bool isHigh = matchCounts[1] >= pattern.coordinate[1];
        bool fits = false;
        switch (type) {
            case BlockMatchType::None:
                break;
            case BlockMatchType::Swap:
                fits = isWide || isHigh;
                break;
            case BlockMatchType::Horizontal:
                fits = isWide;
                break;
            case BlockMatchType::Vertical:
                fits = isHigh;
                break;
            default:
                fits = isWide && isHigh;
        }
        if (fits && pattern.priority >= best.priority) best = pattern;
    }
    return best;
}

std::optional<BlockMatchData> GameTableManager::GetSwapMatchData() const {
    const std::vector<BlockMatchData>* patterns = GetBlockMatchDatas(BlockMatchType::Swap);
    return patterns ? std::optional(patterns->front()) : std::nullopt;
}

const std::vector<BlockMatchData>* GameTableManager::GetBlockMatchDatas(BlockMatchType type) const {
    return mBlockMatchs.Find(type);
}

const BlockData* GameTableManager::GetMatchBlockData(int matchIndex,
                                                     std::span<const int> blockIndexes) const {
    const std::vector<int>* candidates = mBlockRecipes.Find(matchIndex);
    if (!candidates) return nullptr;
    for (const int index : *candidates) {
        const BlockData* row = GetBlockData(index);
        if (row->recipe[0] <= 0) return row;
        std::vector<int> matched(blockIndexes.begin(), blockIndexes.end());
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

const BlockMixhintData* GameTableManager::GetMixhintData(int mixA, int mixB) const {
    const Rows<BlockMixhintData>* hints = FindTable<BlockMixhintData>();
    if (!hints) return nullptr;
    for (const auto& [index, row] : *hints) {
        if (row.mixA == mixA && row.mixB == mixB) return &row;
    }
    return nullptr;
}

}  // namespace game
