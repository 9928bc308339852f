#include "game/player/events/BoosterEvent.h"
#include "game/ui/events/EventWindows.h"
#include "game/ui/events/UIEventBoosterPopup.h"

namespace game {
namespace {

using BoosterWindow = EventWindows;

// The rocket flies from the step that the player last saw to the step reached since.
TEST_F(BoosterWindow, FliesToTheStepReached) {
    UIEventBoosterPopup* popup = &Open<UIEventBoosterPopup>("BOOSTER", {});
    const engine::SceneObject& rocket = *popup->mBoosterAni->Object().FindChild("rocket");
    std::vector<float> heights{rocket.LocalPosition().y};
    int seen = 0;
    for (const int step : {1, 2, 3, 3, 0}) {
        popup->InActive();
        step > 0 ? CachingManager::AddBoosterEventStepData() : CachingManager::SetBoosterEventData(0);
        popup = manager.OpenModalWindow<UIEventBoosterPopup>();
        runtime.RunFrame();
        EXPECT_NEAR(rocket.LocalPosition().y, heights[seen], 20);
        runtime.RunFor(1.1f);
        if (step == static_cast<int>(heights.size())) heights.push_back(rocket.LocalPosition().y);
        EXPECT_EQ(rocket.LocalPosition().y, heights[step]);
        EXPECT_EQ(popup->mStepTitle->text, "Step " + std::to_string(step));
        for (int i = 0; i < 3; ++i) {
            EXPECT_EQ(popup->mGroupObjectArray[i]->IsActiveSelf(), i < step);
            EXPECT_EQ(popup->mStepObjectArray[i]->IsActiveSelf(), i + 1 == step);
        }
        seen = step;
    }
    EXPECT_TRUE(std::ranges::is_sorted(heights));

    CachingManager::AddBoosterEventStepData();
    popup = manager.OpenModalWindow<UIEventBoosterPopup>();
    runtime.RunFor(1.1f);
    popup->InActive();
    EventMasterData next = *CachingManager::GetEventMasterData(LimitedEvent::BOOSTER);
    next.id = 8;
    CachingManager::SetEventMasterData(std::vector{next});
    CachingManager::AddEventData({.name = "BOOSTER", .eventId = 8});
    manager.OpenModalWindow<UIEventBoosterPopup>();
    runtime.RunFrame();
    EXPECT_EQ(rocket.LocalPosition().y, heights[0]) << "the last event's step";
}

}  // namespace
}  // namespace game
