#include "game/player/events/BombEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventBombPopup.h"

namespace game {
namespace {

struct BombWindow : EventWindows {
    UIEventBombPopup& Open(int bombs, int openings) {
        return EventWindows::Open<UIEventBombPopup>("BOMB", {{bombs}, {openings}});
    }
    std::string State(const UIEventBombPopup& popup) { return std::string(popup.mOpenAni->CurrentState()); }
};

// The first blast costs one bomb, each further one a bomb more.
TEST_F(BombWindow, OpensUntilItIsEmpty) {
    UIEventBombPopup& popup = Open(39, 18);
    EXPECT_EQ(popup.mProgressValue->text, "39/19");
    for (const int left : {20, 0}) {
        EXPECT_TRUE(Tap("blast"));
        EXPECT_TRUE(IsLocked());
        EXPECT_EQ(GetEventValue(Record(), BombCell::kBombs), left);
        runtime.RunFor(1.6f);
        EXPECT_FALSE(IsLocked());
        EXPECT_EQ(Said(), "Here is your prize!");
        runtime.RunFor(2);
        EXPECT_EQ(State(popup), left > 0 ? "strongbox_a" : "strongbox_c");
    }
    EXPECT_FALSE(Tap("blast"));
    EXPECT_TRUE(Tap("off"));
    EXPECT_EQ(Said(), "The safe is empty now.");
}

TEST_F(BombWindow, SaysWhatIsMissing) {
    Open(3, 3);
    EXPECT_TRUE(Tap("off"));
    EXPECT_EQ(Said(), "Collect more bombs to crack the safe.");
}

TEST_F(BombWindow, MayGoAndEndWhileItOpens) {
    UIEventBombPopup& popup = Open(9, 0);
    EXPECT_TRUE(Tap("blast"));
    popup.InActive();
    EXPECT_FALSE(IsLocked());
    manager.OpenModalWindow<UIEventBombPopup>();
    runtime.RunFor(1);
    EXPECT_TRUE(Tap("blast"));
    EXPECT_EQ(Record()->data, (std::vector<EventRow>{{6}, {2}}));
    EndEvent();
    EXPECT_FALSE(popup.IsClose());
    runtime.RunFor(2);
    EXPECT_TRUE(popup.IsClose());
}

}  // namespace
}  // namespace game
