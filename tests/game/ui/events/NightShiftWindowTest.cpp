#include "game/player/events/NightShiftEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventNightShiftPopup.h"

namespace game {
namespace {

struct NightShiftWindow : EventWindows {
    UIEventNightShiftPopup& Open(EventRow progress, EventRow rewarded = {}) {
        return EventWindows::Open<UIEventNightShiftPopup>(
            "NIGHTSHIFT", {{0, 1}, {}, std::move(progress), std::move(rewarded)}, 10001);
    }
    const EventRow& Rewarded() const { return GetEventFirstArryValueList(Record(), NightShiftCell::kQuests); }
};

// Tonight 60, 240 and 500 of three kinds of fruit are wanted; two quests bring the first reward.
TEST_F(NightShiftWindow, IsWorkedToItsEnd) {
    UIEventNightShiftPopup& popup = Open({70, 240, 499});
    const auto& quests = popup.mBlockCollectMission;
    EXPECT_EQ(quests[0]->mCount->text, "60/60");
    EXPECT_TRUE(quests[1]->mStateButton[1]->IsActiveSelf());
    EXPECT_TRUE(quests[2]->mStateButton[0]->IsActiveSelf());
    for (const int place : {0, 0, 1, 2}) popup.OnClickQuestReward(place);
    EXPECT_EQ(Rewarded().size(), 2u);
    EXPECT_TRUE(quests[1]->mStateButton[2]->IsActiveSelf());
    EXPECT_EQ(popup.mCharAni->CurrentState(), "Watch");
    for (int taps = 0; taps < 2; ++taps) popup.OnClickReward(0);
    EXPECT_EQ(GetEventFirstArryValueList(Record(), NightShiftCell::kRewards), EventRow{1});

    SetEventDataValue(CachingManager::GetOpenedEventData(kind), {NightShiftCell::kProgress, 2}, 500);
    popup.OnClickQuestReward(2);
    runtime.RunFor(0.1f);
    EXPECT_EQ(popup.mCharAni->CurrentState(), "Glad");
    EXPECT_EQ(GetEventValue(Record(), NightShiftCell::kSteps), 4);
}

TEST_F(NightShiftWindow, HasOtherQuestsTomorrow) {
    UIEventNightShiftPopup& popup = Open({60, 240, 500}, {5, 3, 4});
    const int tonight = Record()->last;
    SleepTillTomorrow();
    EXPECT_NE(Record()->last, tonight);
    EXPECT_TRUE(Rewarded().empty());
    EXPECT_TRUE(popup.mBlockCollectMission[0]->mCount->text.starts_with("0/"));
    runtime.RunFor(0.1f);
    EXPECT_EQ(popup.mCharAni->CurrentState(), "Watch");
}

}  // namespace
}  // namespace game
