#include "game/windows/widgets/UIAnimatedButton.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAnimatedButton> kClass;

constexpr float kMovement = 0.88f;  // seconds

}  // namespace

void UIAnimatedButton::OnFirstFrame() {
    animator = Object().GetComponent<engine::Animator>();
    if (auto* button = Object().GetComponent<engine::Button>()) {
        button->onClick.Add([self = engine::Ref<UIAnimatedButton>(this)] {
            if (self) self->OnButtonClick();
        });
    }
}

void UIAnimatedButton::OnButtonClick() {
    mPlaying.Stop();
    mPlaying = StartRoutine(ButtonAniStart());
}

engine::Routine UIAnimatedButton::ButtonAniStart() {
    const auto press = [this](bool isPressed) {
        if (animator) animator->SetBool("Pressed", isPressed);
    };
    if (blockInput) {
        press(false);
        co_await engine::NextFrame();
    }
    blockInput = true;
    press(true);
    co_await engine::Seconds(kMovement);
    press(false);
    blockInput = false;
}

}  // namespace game
