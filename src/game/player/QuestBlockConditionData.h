#pragma once

#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/OrderedMap.h"
#include "game/tables/BlockTables.h"

namespace game {

// What happened on the board of the stage being played: blocks destroyed by type and base, compliments shown,
// and what was collected for events. An interrupted stage keeps it.
class QuestBlockConditionData {
  public:
    static constexpr const char* kStoredAs = "GameLogic.*, Figwick";

    struct DestoryCount {
        static constexpr const char* kStoredAs = "GameLogic.QuestBlockConditionData+*, Figwick";

        int mAwardCount = 0;  // by the award at the end of the stage; counts for no quest
        int mCount = 0;
        DESCRIBE(DestoryCount, engine::NoBase, mAwardCount, mCount)
    };
    using BlockCounts = engine::OrderedMap<int, DestoryCount>;  // by base id

    void AddBlockData(int blockTableIndex);
    void AddCeremonys(int complimentType) { ++mCeremonyData[complimentType]; }
    void AddCombo(int count) { ++mComboData[count]; }
    void AddFlorist(int count) { mFloristDestoryCount += count; }
    void AddWaffle(int count) { mWaffleDestoryCount += count; }
    void Clear() { *this = {}; }

    // Rainbow blocks count as special ones.
    int GetBlockData(int blockIndex) const;
    int GetBlockCount(BlockType type, int blockBaseIndex) const;
    int GetCrashBlockCount() const;  // all normal blocks
    int GetFloristCount() const { return mFloristDestoryCount; }
    int GetWaffleCount() const { return mWaffleDestoryCount; }
    const engine::OrderedMap<BlockType, BlockCounts>& GetDestoryBlockData() const { return mBlockData; }
    const engine::OrderedMap<int, int>& GetCeremonyData() const { return mCeremonyData; }  // by type

  private:
    engine::OrderedMap<BlockType, BlockCounts> mBlockData;
    engine::OrderedMap<int, int> mComboData;
    engine::OrderedMap<int, int> mCeremonyData;
    int mFloristDestoryCount = 0;
    int mWaffleDestoryCount = 0;

  public:
    DESCRIBE(QuestBlockConditionData, engine::NoBase, mBlockData, mComboData, mCeremonyData,
             mFloristDestoryCount, mWaffleDestoryCount)
};

}  // namespace game
