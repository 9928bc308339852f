#include "game/player/events/WaffleEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventRewardPopup.h"
#include "game/ui/events/UIEventWafflePopup.h"

namespace game {
namespace {

// Draws cost 8, 12 and 24 waffles; two draws bring the first reward.
struct WaffleWindow : EventWindows {
    UIEventWafflePopup& Open(int waffles, int draws) {
        return EventWindows::Open<UIEventWafflePopup>("WAFFLE", {{0}, {waffles}, {draws}, {}});
    }
    std::int64_t Waffles() const { return GetEventValue(Record(), WaffleCell::kWaffles); }
    bool IsPrizeShown() { return manager.FindUIWindow<UIEventRewardPopup>(true); }
};

TEST_F(WaffleWindow, BakesAsLongAsThereAreWaffles) {
    UIEventWafflePopup& popup = Open(32, 1);
    EXPECT_EQ(popup.mBlockCollectMission[1]->mRewardCont->text, "10~30m");
    popup.OnClickReward(0);
    EXPECT_FALSE(IsPrizeShown());
    EXPECT_TRUE(Tap("draw"));  // the most expensive one
    EXPECT_EQ(popup.mDestoryCount->text, "8");
    EXPECT_TRUE(IsLocked());
    popup.OnClickGachaReward(1301);
    runtime.RunFor(1.1f);
    EXPECT_FALSE(IsLocked());
    EXPECT_TRUE(IsPrizeShown());
    runtime.RunFor(3);
    popup.OnClickGachaReward(1302);
    EXPECT_FALSE(IsLocked());
    EXPECT_EQ(Waffles(), 8);
    for (int taps = 0; taps < 2; ++taps) popup.OnClickReward(0);
    EXPECT_TRUE(IsPrizeShown());
    EXPECT_EQ(GetEventFirstArryValueList(Record(), WaffleCell::kRewards), EventRow{1});
}

TEST_F(WaffleWindow, MayGoWhileItBakes) {
    UIEventWafflePopup& popup = Open(30, 0);
    popup.OnClickGachaReward(1301);
    popup.InActive();
    EXPECT_FALSE(IsLocked());
    manager.OpenModalWindow<UIEventWafflePopup>();
    runtime.RunFor(2);
    EXPECT_FALSE(IsPrizeShown());
    EXPECT_EQ(Waffles(), 22);
    popup.OnClickGachaReward(1301);
    EndEvent();
    EXPECT_FALSE(popup.IsClose());
    runtime.RunFor(4);
    EXPECT_TRUE(popup.IsClose());
}

}  // namespace
}  // namespace game
