#include "game/player/events/WakeEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventRewardPopup.h"
#include "game/ui/events/UIEventWakePopup.h"
#include "game/ui/events/UIEventWakeRewardPopup.h"

namespace game {
namespace {

struct WakeWindow : EventWindows {
    UIEventWakePopup& Open(int stars, EventRow used, EventRow charged) {
        return EventWindows::Open<UIEventWakePopup>("WAKE", {{0}, std::move(used), {}, std::move(charged)},
                                                    stars);
    }
    const EventRow& Used() const { return GetEventFirstArryValueList(Record(), WakeCell::kBatteries); }
};

// The steps lie at 6, 16, 40 and 90 stars.
TEST_F(WakeWindow, RingsAtTheLastStep) {
    UIEventWakePopup& popup = Open(89, {}, {});
    EXPECT_EQ(popup.mClockAni->CurrentState(), "sleep");
    for (const int place : {0, 0, 1, 3}) popup.OnRecieveGaugeReward(place);
    EXPECT_EQ(Said(), "Collected!");
    EXPECT_EQ(GetEventFirstArryValueList(Record(), WakeCell::kRewards), (EventRow{6, 16}));

    CachingManager::CountStageInEvents({.stageId = 9, .isWon = true, .stars = 1});
    popup.OnRecieveGaugeReward(3);
    EXPECT_EQ(popup.mClockAni->CurrentState(), "alarm");
    runtime.RunFor(2);
    EXPECT_EQ(popup.mClockAni->CurrentState(), "awake");
}

TEST_F(WakeWindow, UsesEachBatteryOnceADay) {
    UIEventWakePopup& popup = Open(0, {1, 2, 3}, {1, 2, 3, 4, 5});
    for (const int stage : {4, 4, 5}) {
        popup.OnReceiveItem(stage);
        EXPECT_TRUE(manager.FindUIWindow<UIEventRewardPopup>(true));
    }
    EXPECT_EQ(Used(), (EventRow{1, 2, 3, 4, 5}));
    EXPECT_EQ(popup.mShorcutLabel->text, "All done");
    SleepTillTomorrow();
    EXPECT_TRUE(Used().empty());
    EXPECT_EQ(popup.mShorcutLabel->text, "To the stage");
    EXPECT_TRUE(popup.mBatteryItem[4]->mStates[0]->IsActiveSelf());
    popup.OnReceiveItem(0);
    EXPECT_EQ(Said(), "Win a stage with three stars to charge a battery.");
    popup.OnRewardItemButton();
    runtime.RunFor(1);
    EXPECT_EQ(manager.FindUIWindow<UIEventWakeRewardPopup>(true)->mRewardList->mCards.size(), 4u);
}

}  // namespace
}  // namespace game
