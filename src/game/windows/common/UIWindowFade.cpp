#include "game/windows/common/UIWindowFade.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowFade> kClass;

}  // namespace

void UIWindowFade::SetInfo(Info data) {
    if (!data) return;
    const auto* fade = As<UIWindowFadeData>(data);
    if (!fade) return Close();
    fade->mFadeInCallBack = [this] { Close(); };
    UIBaseWindow::SetInfo(data);
    mFade->Play(*fade);
}

bool UIWindowFade::IsFadeStateEnd(Fade state) const {
    return !mFade->IsPlaying() && mFade->IsFadeState(state);
}

}  // namespace game
