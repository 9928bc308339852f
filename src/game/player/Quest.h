#pragma once

#include <cstdint>
#include <string>

#include "game/net/records/QuestRecords.h"
#include "game/tables/QuestTables.h"

namespace game {

// How far a quest has come.
struct QuestCondition {
    bool IsEventQuest = false;  // of the bingo event
    bool mIsDone = false;
    bool mIsReward = false;  // the reward was taken
    int mIndex = 0;
    std::int64_t mCount = 0;
    std::int64_t mMax = 0;
    int mCondition = 0;  // which item, block or compliment counts; 0: any

    bool CanTake() const { return mIsDone && !mIsReward; }
    bool IsSatisfyCondition(int condition) const;
    std::int64_t GetCount() const;  // as it is shown
    float GetPersent() const;       // 0 to 1
};

// A quest of the day or of the bingo event. It writes its progress through to the player's state, so the
// object can be made anew at any time.
class Quest {
  public:
    static Quest CreateCondition(const Row<QuestTable>& table, QuestApiData& data);  // of the day
    static Quest CreateCondition(const Row<QuestBaseTable>& table, std::int64_t count,
                                 bool isReward);  // bingo

    Row<QuestBaseTable> Table;
    Row<QuestTable> Mission;  // the same row; nothing for a bingo quest
    QuestCondition mCondition;

    bool IsFilm() const { return Table->subType == QuestSubType::Advertisement; }
    bool CanTakeWithOthers() const;  // by one button: not hearts, which may not fit, nor ads to watch

    void UpdateConditionQuantity(std::int64_t count, int condition);
    void TakeReward();

    std::string GetDescription() const;
    int GetName() const { return Mission ? Mission->name : 0; }  // number of its text
    int GetStep() const { return Mission ? Mission->step : 0; }
    int GetRewardIndex() const { return Mission ? Mission->rewardId : 0; }
    int GetRewardCount() const { return Mission ? Mission->rewardcount : 0; }

  private:
    void StoreCount() const;
    void SetDone(bool isDone);
};

// What a quest is about: a number, a block, an item, a stage.
std::string GetTargetName(const QuestBaseTable* table);
std::string GetDescription(const QuestBaseTable* table, std::int64_t count);

}  // namespace game
