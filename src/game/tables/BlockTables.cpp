#include "game/tables/BlockTables.h"

#include <algorithm>
#include <limits>

#include "game/foundation/GenericExtensions.h"
#include "game/foundation/Math.h"
#include "game/foundation/Singleton.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<BlockColor, int> blocksByColor;
    engine::OrderedMap<BlockMatchType, RowList<BlockMatchData>> patterns;
    engine::OrderedMap<int, RowList<BlockData>> recipes;  // by pattern index
};

const TableFiles kFiles{
    TableOf<BlockData>("block.csv", {{"name", "text_en.csv"},
                                     {"baseID", "block.csv"},
                                     {"refID", "block.csv"},
                                     {"cloneBlockID", "block.csv"},
                                     {"recipe", "block.csv"},
                                     {"matching", "block_match.csv"},
                                     {"explodeRange", "block_explode_range.csv"},
                                     {"genFX", "effect.csv"},
                                     {"destroyFX", "effect.csv"},
                                     {"attackFX", "effect.csv"},
                                     {"damageFX", "effect.csv"},
                                     {"explodeFX", "effect.csv"},
                                     {"transitionFX", "effect.csv"},
                                     {"icon", "sprites/{0}"},
                                     {"resource", "tiles/prefabs/{0}.prefab"}}),
    TableOf<BlockMatchData>("block_match.csv", {{"sound", "sound.csv"}}, LoadBlockMatchTable),
    TableOf<BlockMixhintData>("block_mix_hint.csv", {{"mixA", "block.csv"}, {"mixB", "block.csv"}},
                              LoadBlockMixhintTable),
    TableOf<BlockExplodeRangeData>("block_explode_range.csv"),
};

template <class Vector>
bool IsNear(const Vector& a, const Vector& b) {
    return engine::Dot(a - b, a - b) < 1e-10f;
}

}  // namespace

void LoadPuzzleTable() {
    kFiles.Load();
    IndexBlocks();
}

// The patterns are only kept by type, never as a table.
bool LoadBlockMatchTable(std::string_view fileName) {
    auto& patternsByType = Derived::Instance().patterns;
    patternsByType.Clear();
    const auto rows = ReadTable<BlockMatchData>(fileName);
    if (!rows) return false;
    for (const auto& [index, row] : *rows) patternsByType[row->type].push_back(row);
    return true;
}

bool LoadBlockMixhintTable(std::string_view fileName) {
    AddTable<BlockMixhintData>(fileName);
    return true;
}

void SetBlockMatches(std::span<const BlockMatchData> patterns) {
    auto& patternsByType = Derived::Instance().patterns;
    patternsByType.Clear();
    for (const BlockMatchData& pattern : patterns) {
        patternsByType[pattern.type].emplace_back(std::make_shared<const BlockMatchData>(pattern));
    }
}

void IndexBlocks() {
    auto& [blocksByColor, patterns, recipes] = Derived::Instance();
    blocksByColor.Clear();
    recipes.Clear();
    for (const auto& [index, row] : RowsOf<BlockData>()) {
        if (row->type == BlockType::Normal) {
            blocksByColor.Add(row->color, index);
        } else if (row->matching >= 1 && !row->recipe.empty()) {
            recipes[row->matching].push_back(row);
        }
    }
}

Row<BlockData> GetBlockDataByColor(BlockColor color) {
    const int* index = Derived::Instance().blocksByColor.Find(color);
    return index ? GetBlockData(*index) : nullptr;
}

std::optional<int> GetBlockIndexByColor(BlockColor color) {
    const int* index = Derived::Instance().blocksByColor.Find(color);
    return index ? std::optional(*index) : std::nullopt;
}

std::vector<int> GetBlockIndexByType(BlockType type) {
    std::vector<int> indexes;
    for (const auto& [index, row] : RowsOf<BlockData>()) {
        if (row->type == type) indexes.push_back(index);
    }
    return indexes;
}

Row<BlockMatchData> GetMatchData(BlockMatchType type, std::span<const int> matchCounts) {
    static const Row<BlockMatchData> kNoPattern(std::make_shared<const BlockMatchData>(-1));
    const RowList<BlockMatchData>* patterns = GetBlockMatchDatas(type);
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

Row<BlockMatchData> GetSwapMatchData() {
    const RowList<BlockMatchData>* patterns = GetBlockMatchDatas(BlockMatchType::Swap);
    return patterns ? patterns->front() : nullptr;
}

const RowList<BlockMatchData>* GetBlockMatchDatas(BlockMatchType type) {
    return Derived::Instance().patterns.Find(type);
}

Row<BlockData> GetMatchBlockData(int matchIndex, std::span<const int> blockIds) {
    const RowList<BlockData>* candidates = Derived::Instance().recipes.Find(matchIndex);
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

Row<BlockMixhintData> GetMixhintData(int mixA, int mixB) {
    for (const auto& [index, row] : RowsOf<BlockMixhintData>()) {
        if (row->mixA == mixA && row->mixB == mixB) return row;
    }
    return nullptr;
}

bool IsSelfExplodeRange(int explodeRangeIndex) {
    const Row<BlockExplodeRangeData> row = GetNullableData<BlockExplodeRangeData>(explodeRangeIndex);
    if (!row) return false;
    const auto& areas = row->coordinate1;
    const auto& cells = row->coordinate2;
    if (areas.size() == 1 && cells.empty()) return IsNear(areas[0], {0, 1, 0, 1});
    return areas.empty() && cells.size() == 1 && IsNear(cells[0], {0, 0});
}

ComplimentType GetComplimentTypeByCount(int consecutiveCount) {
    if (consecutiveCount <= 0 || SystemConf()->complimentComboCounts.size() < 4) {
        return ComplimentType::None;
    }
    for (int grade = 4; grade > 0; --grade) {
        if (consecutiveCount >= SystemConf()->complimentComboCounts[static_cast<std::size_t>(grade - 1)]) {
            return static_cast<ComplimentType>(grade);
        }
    }
    return ComplimentType::None;
}

int GetComplimentTypeByScore(ComplimentType type) {
    const int position = static_cast<int>(type) - 1;
    if (!IsInOfRange(SystemConf()->complimentComboScores, position)) return 0;
    return SystemConf()->complimentComboScores[static_cast<std::size_t>(position)];
}

int RainbowSpecialBlocksSwapingCount(int totalCount) {
    if (totalCount <= 0) return 0;
    const bool hasRatio = SystemConf()->rainbowSpecialBlocksRatio > 0;
    const bool hasLimit = SystemConf()->rainbowSpecialBlocksCount > 0;
    const float ratio = hasRatio ? SystemConf()->rainbowSpecialBlocksRatio : 0.2f;
    const int limit = hasLimit ? SystemConf()->rainbowSpecialBlocksCount : 7;
    return std::clamp(Math::RoundFromZeroToInt(ratio * static_cast<float>(totalCount)), 1, limit);
}

int RainbowSpecialBlocksRandomMatch(int blockID, engine::Random& random) {
    if (SystemConf()->rainbowSpecialBlocksMatchs.empty()) return blockID;
    const std::vector<int>& blocks = SystemConf()->rainbowSpecialBlocksMatchs;
    return blockID == 0 || Contains(blocks, blockID) ? GetRandomItem(blocks, random) : blockID;
}

int GetContsDefeatsBonusProb(int defeatCount) {
    if (SystemConf()->contsDefeatsBonusProb.size() < 2) return 0;
    const std::int64_t beyond = std::int64_t{defeatCount} - SystemConf()->contsDefeatsCntRange;
    if (beyond < 0) return 0;
    const int step = SystemConf()->contsDefeatsBonusProb[0], most = SystemConf()->contsDefeatsBonusProb[1];
    const std::int64_t bonus = step * (beyond / std::max(SystemConf()->contsDefeatsCnt, 1) + 1);
    return static_cast<int>(std::clamp<std::int64_t>(bonus, std::numeric_limits<int>::min(), most));
}

}  // namespace game::GameTableManager
