#include "game/player/events/FloristEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventFloristPopup.h"
#include "game/ui/events/UIEventRewardPopup.h"

namespace game {
namespace {

// Goods 5 cost 15 flowers, once a day; goods 6 cost 25, only once.
struct FloristWindow : EventWindows {
    UIEventFloristPopup& Open(int flowers, EventRow bought = {}, EventRow counts = {}) {
        return EventWindows::Open<UIEventFloristPopup>(
            "FLORIST", {{0}, {flowers}, std::move(bought), std::move(counts)});
    }
    std::int64_t Flowers() const { return GetEventValue(Record(), FloristCell::kFlowers); }
    static const UIScrollItemReward_EventFlorist& Row(const UIEventFloristPopup& popup, int place) {
        return *popup.mFloristScrollList->GetItemObject(place)
                    ->GetComponent<UIScrollItemReward_EventFlorist>();
    }
};

TEST_F(FloristWindow, SellsAsLongAsThereAreFlowers) {
    UIEventFloristPopup& popup = Open(45);
    EXPECT_EQ(Row(popup, 4).mLimitExplain->text, "Today (1/1)");
    popup.OnReceiveItem(5);
    EXPECT_TRUE(IsLocked());
    popup.OnReceiveItem(6);
    runtime.RunFor(0.6f);
    EXPECT_FALSE(IsLocked());
    runtime.RunFor(5);
    EXPECT_TRUE(manager.FindUIWindow<UIEventRewardPopup>(true)) << "until it is touched";
    EXPECT_EQ(popup.mFloristCount->text, "30");
    EXPECT_EQ(popup.mFlower->SpriteName(), "florist-flower-01");
    EXPECT_TRUE(Row(popup, 4).mSoldOut->IsActiveSelf());
    for (const int goods : {5, 1, 6}) popup.OnReceiveItem(goods);
    EXPECT_EQ(Flowers(), 5);
    popup.InActive();
    EXPECT_FALSE(IsLocked());
}

TEST_F(FloristWindow, SellsAgainTomorrowWhatIsSoldEachDay) {
    UIEventFloristPopup& popup = Open(99, {6, 5}, {1, 1});
    SleepTillTomorrow();
    EXPECT_EQ(Row(popup, 5).mLimitExplain->text, "Once (0/1)");
    EXPECT_EQ(Row(popup, 4).mLimitExplain->text, "Today (1/1)");
    popup.OnReceiveItem(6);
    popup.OnReceiveItem(5);
    EXPECT_EQ(Flowers(), 84);
}

TEST(FloristFlowers, GrowWithTheirNumber) {
    for (const auto& [flowers, picture] :
         {std::pair(0, 0), {9, 0}, {10, 1}, {39, 1}, {40, 2}, {69, 2}, {70, 3}, {999, 3}}) {
        EXPECT_EQ(UIEventFloristPopup::PictureOfFlowers(flowers), picture) << flowers;
    }
}

}  // namespace
}  // namespace game
