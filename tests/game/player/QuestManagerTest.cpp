#include "engine/core/MessagePack.h"
#include "game/flow/StageHost.h"
#include "game/player/Goods.h"
#include "game/player/PlayerState.h"
#include "game/player/QuestManager.h"

namespace game {
namespace {

struct QuestManagerTest : PlayerState, StageHost {
    QuestManagerTest() {
        Host<StageHost>::Set(this);
        state.stageCache.final = 10020;
        Mission(1, QuestSubType::Destroy, 300, 10);
        Mission(2, QuestSubType::Destroy, 0, 4);
        Mission(3, QuestSubType::DailyComplete, 0, 3);
        Mission(4, QuestSubType::Advertisement, 0, 1);
        Mission(5, QuestSubType::UseMoney, 10, 100);
        Mission(6, QuestSubType::Attend, 0, 1);
        Mission(7, QuestSubType::Ceremony, 2, 2);
        Mission(8, QuestSubType::DestroyBomb, 300, 5);
        Table<QuestTable>(rows);
        Table<BlockData>({{.type = BlockType::Normal, .index = 3001, .baseID = 300},
                          {.type = BlockType::Rainbow, .index = 4001, .baseID = 300}});
        quests.CreateDayMission(state.questCache.quests);
    }
    ~QuestManagerTest() override { Host<StageHost>::Set(nullptr); }
    bool IsAwarding() override { return isAwarding; }

    void Mission(int index, QuestSubType kind, int target, int require) {
        QuestTable row;
        row.subType = kind;
        row.group = static_cast<std::int16_t>(index);
        row.index = index;
        row.target = target;
        row.require = require;
        rows.push_back(row);
        state.questCache.quests.Set(index, {.questId = index});
    }
    int Count(int index) const { return state.questCache.quests.Find(index)->count; }
    bool IsDone(int index) const { return state.questCache.quests.Find(index)->done == 1; }

    std::vector<QuestTable> rows;
    QuestManager& quests = QuestManager::Instance();
    bool isAwarding = false;
};

TEST_F(QuestManagerTest, ReportsMoveTheQuestsThatTheyFit) {
    quests.UpdateQuest(QuestSubType::Destroy, 3, 300);
    quests.UpdateQuest(QuestSubType::Destroy, 3, 301);
    EXPECT_EQ(Count(1), 3);
    EXPECT_EQ(Count(2), 4);
    EXPECT_TRUE(IsDone(2));
    EXPECT_EQ(Count(3), 1);  // one of the day's quests is done
    quests.UpdateQuest(QuestSubType::Attend, 1, 0);
    quests.UpdateQuest(QuestSubType::Attend, 1, 0);
    EXPECT_EQ(Count(3), 2);
}

TEST_F(QuestManagerTest, NothingCountsBeforeTheFirstTutorialIsOver) {
    state.stageCache.final = 10005;
    quests.UpdateQuest(QuestSubType::Destroy, 3, 300);
    EXPECT_EQ(Count(1), 0);
}

TEST_F(QuestManagerTest, SpentGoldIsReported) {
    CachingManager::AddItem(10, 500);
    CachingManager::AddItem(10, -70);
    EXPECT_EQ(Count(5), 70);
}

TEST_F(QuestManagerTest, AFilmTakesItsOwnRewardOnce) {
    EXPECT_TRUE(quests.QuestChageReward(4));
    EXPECT_FALSE(quests.QuestChageReward(4));
    EXPECT_FALSE(quests.QuestChageReward(1));
    EXPECT_EQ(Count(3), 1);
    EXPECT_EQ(state.questCache.quests.Find(4)->rewarded, 1);
}

TEST_F(QuestManagerTest, AGroupShowsItsStepsUpToThePresentOne) {
    QuestTable step = rows[0];
    for (const int index : {21, 22, 23}) {
        step.index = index;
        step.group = 20;
        Table<QuestTable>({step});
        state.questCache.quests.Set(index, {.done = index < 23, .rewarded = index == 21, .questId = index});
    }
    quests.CreateDayMission(state.questCache.quests);
    EXPECT_TRUE(quests.IsFindDoneQuest());
    std::vector<int> shown;
    for (const Quest& quest : quests.GetMissionQuest().uiData) shown.push_back(quest.mCondition.mIndex);
    EXPECT_EQ(shown, (std::vector{4, 22, 1, 2, 3, 5, 6, 7, 8, 21}));
}

TEST_F(QuestManagerTest, AStageIsCountedAndReportedAtItsEnd) {
    quests.AddBlockData(3001);
    quests.AddBlockData(3001);
    quests.AddBlockData(4001);
    quests.AddBlockData(9999);
    quests.AddCeremonyData(2);
    isAwarding = true;
    quests.AddBlockData(3001);
    EXPECT_EQ(quests.GetBlockData(3001), 2);
    EXPECT_EQ(quests.GetCrashBlockCount(), 2);
    EXPECT_EQ(quests.BlockConditionData().GetBlockCount(BlockType::Special, 300), 1);
    EXPECT_EQ(quests.GetBlockData(BlockType::Normal).counts, (std::vector{2, 2}));

    // The stage is interrupted and goes on from its file.
    const std::string file =
        engine::WriteMessagePack(quests.BlockConditionData(), engine::MessagePackForm::File);
    EXPECT_NE(file.find("Special"), file.npos);  // types by their names
    EXPECT_NE(file.find("GameLogic.QuestBlockConditionData+DestoryCount"), file.npos);
    QuestBlockConditionData saved;
    ASSERT_FALSE(engine::ReadMessagePack(file, saved));
    quests.BlockDataClear();
    EXPECT_EQ(quests.GetCrashBlockCount(), 0);
    quests.LoadCrashQuestBlockDataFromCache(saved);
    quests.StageEndUpdateQuest();
    EXPECT_EQ(Count(1), 2);
    EXPECT_EQ(Count(8), 1);
    EXPECT_EQ(Count(7), 1);
}

}  // namespace
}  // namespace game
