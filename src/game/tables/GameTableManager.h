#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/OrderedMap.h"
#include "game/tables/BlockTables.h"

namespace game {

// The registry of all data tables: rows by record type and row index, in table order. Rows are for reading
// only; a pointer to one is good until the tables load again, which never happens during a stage.
class GameTableManager {
  public:
    static GameTableManager& Instance();

    template <class Row>
    using Rows = engine::OrderedMap<int, Row>;

    // The row, or nothing when the table or the row is missing.
    template <class Row>
    static const Row* GetNullableData(int index) {
        const Rows<Row>* rows = Instance().FindTable<Row>();
        return rows ? rows->Find(index) : nullptr;
    }
    template <class Row>
    const Rows<Row>* FindTable() const {
        const auto found = mTableMap.find(&engine::ClassOf<Row>());
        return found == mTableMap.end() ? nullptr : static_cast<const Rows<Row>*>(found->second.get());
    }
    // On an equal index the row that came first stays.
    template <class Row>
    void AddRows(std::span<const Row> rows) {
        std::shared_ptr<void>& table = mTableMap[&engine::ClassOf<Row>()];
        if (!table) table = std::make_shared<Rows<Row>>();
        for (const Row& row : rows) static_cast<Rows<Row>*>(table.get())->Add(row.index, row);
    }
    void Clear();

    // --- Blocks and matches
    void SetBlockMatches(std::span<const BlockMatchData> patterns);
    void IndexBlocks();  // after the block table has changed

    static const BlockData* GetBlockData(int index) { return GetNullableData<BlockData>(index); }
    // The first plain block of the colour in table order.
    const BlockData* GetBlockDataByColor(BlockColor color) const;
    std::optional<int> GetBlockIndexByColor(BlockColor color) const;
    std::vector<int> GetBlockIndexByType(BlockType type) const;

    // The pattern of highest priority that the counts reach; one of index 0 and priority -1 when none does,
    // nothing for a type without patterns.
    std::optional<BlockMatchData> GetMatchData(BlockMatchType type, std::span<const int> matchCounts) const;
    std::optional<BlockMatchData> GetSwapMatchData() const;
    const std::vector<BlockMatchData>* GetBlockMatchDatas(BlockMatchType type) const;
    // The special block that a match of this pattern makes out of these blocks.
    const BlockData* GetMatchBlockData(int matchIndex, std::span<const int> blockIndexes) const;
    const BlockMixhintData* GetMixhintData(int mixA, int mixB) const;

  private:
    std::map<const engine::ClassInfo*, std::shared_ptr<void>> mTableMap;
    engine::OrderedMap<BlockColor, int> mBlockColors;
    engine::OrderedMap<BlockMatchType, std::vector<BlockMatchData>> mBlockMatchs;
    engine::OrderedMap<int, std::vector<int>> mBlockRecipes;  // block ids by pattern index
};

}  // namespace game
