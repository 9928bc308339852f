#include "game/player/events/RunEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventRewardPopup.h"
#include "game/ui/events/UIEventRunPopup.h"

namespace game {
namespace {

// Prizes lie 3, 6, 10, 15, 20, 30, 40 and 50 stages after the start; stage 42 is the last one cleared.
struct RunWindow : EventWindows {
    RunWindow() { CachingManager::SetNormalMaxStage(); }
    UIEventRunPopup& Open(int start, EventRow taken = {}) {
        return EventWindows::Open<UIEventRunPopup>("RUN", {{10000 + start}, std::move(taken)});
    }
    static std::string Signs(const UIEventRunPopup& popup) {
        std::string signs;
        const auto add = [&signs](const engine::Ref<engine::Label>& label) {
            signs += label->Object().IsActive() ? label->text + " " : "- ";
        };
        for (const auto& label : popup.mPreSign) add(label);
        add(popup.mCurrentSignStageLabel);
        for (const auto& label : popup.mNextSign) add(label);
        return signs;
    }
};

TEST_F(RunWindow, ShowsTheWay) {
    struct Case {
        int start;
        const char* signs;
    };
    for (const Case& c : {Case{22, "32 37 42 52 62 "}, Case{21, "36 41 42 51 61 "}, Case{43, "- - 42 46 49 "},
                          Case{37, "- 40 42 43 47 "}, Case{1, "31 41 42 51 - "}}) {
        SCOPED_TRACE(c.start);
        UIEventRunPopup& popup = Open(c.start);
        EXPECT_EQ(Signs(popup), c.signs);
        popup.InActive();
    }
}

TEST_F(RunWindow, GivesEachPrizeOnce) {
    UIEventRunPopup& popup = Open(32, {1});
    const auto& prize = [&popup](int place) -> const UIScrollItemReward_EventRun& {
        return *popup.mRewardList->GetItemObject(place)->GetComponent<UIScrollItemReward_EventRun>();
    };
    EXPECT_EQ(prize(2).mStage->text, "42");
    EXPECT_TRUE(prize(0).mStates[2]->IsActiveSelf());
    EXPECT_TRUE(prize(3).mStates[0]->IsActiveSelf());
    popup.OnReceiveItem(4);
    EXPECT_FALSE(manager.FindUIWindow<UIEventRewardPopup>(true));
    for (const int index : {3, 3, 1}) popup.OnReceiveItem(index);
    EXPECT_TRUE(manager.FindUIWindow<UIEventRewardPopup>(true));
    EXPECT_TRUE(prize(2).mStates[2]->IsActiveSelf());
    EXPECT_EQ(GetEventFirstArryValueList(Record(), RunCell::kRewards), (EventRow{1, 3}));
    EndEvent();
    EXPECT_TRUE(popup.IsClose());
}

}  // namespace
}  // namespace game
