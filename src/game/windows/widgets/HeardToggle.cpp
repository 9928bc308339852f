#include "game/windows/widgets/HeardToggle.h"

#include "engine/core/DescribeClasses.h"
#include "game/media/SoundManager.h"

namespace game {
namespace {

const engine::DescribedClasses<HeardToggle> kClass;

constexpr int kSound = 110;

}  // namespace

void HeardToggle::OnClick() {
    const bool changes = group == 0 || !isOn;  // the click may destroy the toggle
    Toggle::OnClick();
    if (changes) SoundManager::Instance()->PlaySound(kSound);
}

}  // namespace game
