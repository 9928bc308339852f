#include "game/player/QuestManager.h"
#include "game/player/events/BingoEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventBingoPopup.h"

namespace game {
namespace {

struct BingoWindow : EventWindows {
    // The card of the event's first day.
    UIEventBingoPopup& Open(EventRow done) {
        UIEventBingoPopup& popup = EventWindows::Open<UIEventBingoPopup>("BINGO", {});
        Record()->data[BingoCell::kDone] = std::move(done);
        QuestManager::Instance().ClearBingoQuest();
        popup.InActive();
        manager.OpenModalWindow<UIEventBingoPopup>();
        runtime.RunFor(1);
        return popup;
    }
    EventApiData* Record() { return CachingManager::GetOpenedEventData(kind); }
    const EventRow& Taken() { return Record()->data[BingoCell::kRewards]; }
};

TEST_F(BingoWindow, RewardsFullLinesOnce) {
    UIEventBingoPopup& popup = Open({1001, 1004, 1007, 1002});
    for (int line = 0; line < 6; ++line) {
        EXPECT_EQ(popup.mQuestCompleteLine[line]->IsActiveSelf(), line == 3);
    }
    EXPECT_TRUE(Tap("prize-1"));
    EXPECT_EQ(Said(), "Finish this line first.");
    EXPECT_TRUE(Tap("prize-7"));
    EXPECT_TRUE(Taken().empty());
    for (int taps = 0; taps < 2; ++taps) {
        EXPECT_TRUE(Tap("prize-4"));
        EXPECT_EQ(Taken(), (EventRow{1004}));
        runtime.RunFor(3);
    }
}

TEST_F(BingoWindow, RewardsTheWholeCard) {
    Open({1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 1009});
    EXPECT_TRUE(Tap("prize-7"));
    EXPECT_EQ(Taken(), (EventRow{1007}));
}

TEST_F(BingoWindow, ExplainsAQuestForTwoSeconds) {
    UIEventBingoPopup& popup = Open({});
    const engine::SceneObject& speech = popup.mClickExplain->Object();
    EXPECT_TRUE(Tap("quest-2"));
    runtime.RunFor(1.5f);
    EXPECT_TRUE(Tap("quest-3"));
    EXPECT_EQ(popup.mClickExplain->mExplainLabel->text,
              QuestManager::Instance().GetBingoQuest()[2].GetDescription());
    runtime.RunFor(1.5f);
    EXPECT_TRUE(speech.IsActive());
    runtime.RunFor(1);
    EXPECT_FALSE(speech.IsActive());
}

// A new day brings a new card.
TEST_F(BingoWindow, BeginsAnewAtMidnight) {
    UIEventBingoPopup& popup = Open({1001, 1002, 1003});
    EXPECT_TRUE(popup.mQuestCompleteLine[0]->IsActiveSelf());
    SleepTillTomorrow();
    EXPECT_FALSE(popup.mQuestCompleteLine[0]->IsActiveSelf());
    EXPECT_EQ(Record()->data[0], EventRow{2});
    EndEvent();
    EXPECT_TRUE(popup.IsClose());
}

}  // namespace
}  // namespace game
