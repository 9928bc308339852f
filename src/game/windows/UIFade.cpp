#include "game/windows/UIFade.h"

#include <utility>

#include "engine/core/SceneObject.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

UIWindowFade* Window() {
    return UIManager::IsInstance() ? UIManager::Instance().FindUIWindow<UIWindowFade>(false) : nullptr;
}

std::shared_ptr<UIWindowFadeData> MakeData(Fade kind, float duration, float startDelay, float delayTillEnd,
                                           engine::Callback onCovered) {
    auto data = std::make_shared<UIWindowFadeData>();
    data->mFadeActionType = kind;
    data->mDuration = duration;
    data->mStartDelay = startDelay;
    data->mDelayTillEnd = delayTillEnd;
    data->mFadeOutCallBack = std::move(onCovered);
    return data;
}

}  // namespace

void UIFade::FadeIn(float duration, float delayTillEnd) {
    FadeAction(MakeData(Fade::In, duration, 0, delayTillEnd, {}));
}

void UIFade::FadeOut(engine::Callback onCovered, float duration, float startDelay) {
    FadeAction(MakeData(Fade::Out, duration, startDelay, 0, std::move(onCovered)));
}

void UIFade::FadeInOut(engine::Callback onCovered, float duration, float startDelay, float delayTillEnd) {
    FadeAction(MakeData(Fade::InOut, duration, startDelay, delayTillEnd, std::move(onCovered)));
}

// The window stays where it is, so that a covered screen stays covered when the next fade begins.
void UIFade::FadeAction(std::shared_ptr<UIWindowFadeData> data) {
    if (UIWindowFade* window = Window()) {
        window->Object().SetActive(true);
        window->SetInfo(std::move(data));
    } else {
        UIManager::Instance().OpenModalWindow<UIWindowFade>(std::move(data));
    }
}

bool UIFade::IsFadeStateEnd(Fade state) {
    const UIWindowFade* window = Window();
    return window && window->IsFadeStateEnd(state);
}

bool UIFade::IsPlaying() {
    const UIWindowFade* window = Window();
    return window && window->mFade && window->mFade->IsPlaying();
}

}  // namespace game
