#include "game/player/AdStandIn.h"
#include "game/player/CachingManager.h"
#include "game/player/events/CapsuleEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventCapsulePopup.h"
#include "game/ui/events/UIEventCapsuleRewardPopup.h"
#include "game/ui/events/UIEventRewardPopup.h"

namespace game {
namespace {

struct CapsuleWindow : EventWindows {
    UIEventCapsulePopup& Open(EventRow today, EventRow taken = {}) {
        return EventWindows::Open<UIEventCapsulePopup>("CAPSULE", {{0}, std::move(today), std::move(taken)});
    }
    const EventRow& Taken() const { return GetEventFirstArryValueList(Record(), CapsuleCell::kTaken); }
    void WaitForPrize() {
        EXPECT_TRUE(IsLocked());
        runtime.RunFor(2.1f);
        EXPECT_FALSE(IsLocked());
        runtime.RunFor(5);
        EXPECT_TRUE(manager.FindUIWindow<UIEventRewardPopup>(true)) << "until it is touched";
        PressBack();
        runtime.RunFor(1);
    }

    AdStandIn films;
};

// Three draws for quests, three for ads, and then it is empty until tomorrow.
TEST_F(CapsuleWindow, IsPlayedToTheLastCapsule) {
    UIEventCapsulePopup& popup = Open({99, 0, 0});
    for (std::size_t draws = 1; draws <= 6; ++draws) {
        EXPECT_FALSE(popup.mSoldOut->IsActiveSelf());
        EXPECT_TRUE(Tap(draws <= 3 ? "draw-for-quests" : "draw-for-films"));
        if (draws > 3) runtime.RunFor(1.1f);
        ASSERT_EQ(Taken().size(), draws);
        WaitForPrize();
        EXPECT_FALSE(popup.mCapsuleObj[Taken().back() - 1001]->IsActive());
    }
    EXPECT_TRUE(popup.mSoldOut->IsActiveSelf());
    Tap("draw-for-quests");
    Tap("draw-for-films");
    runtime.RunFor(1.1f);
    EXPECT_EQ(Taken().size(), 6u);
    SleepTillTomorrow();
    EXPECT_TRUE(popup.mCapsuleObj[0]->IsActive());
    EXPECT_TRUE(Taken().empty());
}

// The window closes in the middle of a draw, or while the ad runs: the prize still arrives, and only once.
TEST_F(CapsuleWindow, MayCloseBeforeThePrizeShows) {
    UIEventCapsulePopup* popup = &Open({99, 0, 0});
    EXPECT_TRUE(Tap("draw-for-quests"));
    runtime.RunFor(1);
    popup->InActive();
    EXPECT_FALSE(IsLocked());
    popup = manager.OpenModalWindow<UIEventCapsulePopup>();
    runtime.RunFor(1);
    EXPECT_TRUE(Tap("draw-for-films"));
    popup->OnClose();
    runtime.RunFor(3);
    EXPECT_EQ(Taken().size(), 2u);
    EXPECT_FALSE(IsLocked());
}

TEST_F(CapsuleWindow, PaysForAFilmDuringWhichTheEventEnded) {
    UIEventCapsulePopup& popup = Open({0, 0, 0});
    popup.OnAdView();
    CachingManager::LogsCache().commons.clear();
    EndEvent();
    runtime.RunFor(2);
    EXPECT_EQ(CachingManager::LogsCache().commons.size(), 1u);
    EXPECT_TRUE(popup.IsClose());
    EXPECT_TRUE(manager.FindUIWindow<UIEventRewardPopup>(true));
}

TEST_F(CapsuleWindow, ListsWhatMayBeInside) {
    Open({0, 0, 0}, {1003});
    EXPECT_TRUE(Tap("info"));
    runtime.RunFor(1);
    const auto& cards = manager.FindUIWindow<UIEventCapsuleRewardPopup>(true)->mRewards->mCards;
    ASSERT_EQ(cards.size(), 6u);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(cards[i]->mCheckMark->IsActiveSelf(), i == 2);
}

}  // namespace
}  // namespace game
