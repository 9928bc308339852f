#pragma once

#include <vector>

#include "engine/core/Random.h"
#include "engine/widgets/Button.h"
#include "game/ui/GameWindows.h"

namespace game {

// Drums on one of the buttons of the uppermost window, up to three times.
inline void TapSomeButton(GameWindows& game, engine::Random& chance) {
    const UIBaseWindow* window = game.manager.GetTopUI();
    if (!window) return;
    std::vector<engine::Vector2> places;
    const auto* camera = game.root.GetCamera().Object().GetComponent<engine::Camera>();
    for (const engine::Button* button : window->Object().GetComponentsInChildren<engine::Button>()) {
        const auto* widget = button->Object().GetComponent<engine::Widget>();
        if (button->IsActive() && widget) places.push_back(camera->WorldToScreen(widget->WorldCenter()));
    }
    if (places.empty()) return;
    const engine::Vector2 place = chance.Pick(places);
    for (int taps = chance.Range(1, 4); taps > 0; --taps) {
        engine::Input::Get().Press(place);
        if (chance.Range(0, 2) == 0) game.runtime.RunFrame();
        engine::Input::Get().Release(place);
        game.runtime.RunFrame();
    }
}

}  // namespace game
