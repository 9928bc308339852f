#include "game/windows/widgets/UICustomButton.h"

#include "engine/core/DescribeClasses.h"
#include "game/media/SoundManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UICustomButton> kClass;

}  // namespace

void UICustomButton::OnClick() {
    if (!CanClick()) return;
    const int sound = mSoundIndex;  // the click may destroy the button
    Button::OnClick();
    if (sound >= 0) SoundManager::Instance()->PlaySound(sound);
}

}  // namespace game
