#include "game/ui/stage/UIPuzzleCompliment.h"

#include <algorithm>
#include <array>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/media/SoundManager.h"
#include "game/windows/Show.h"

namespace game {
namespace {

const engine::DescribedClasses<UIPuzzleCompliment> kClass;

constexpr std::array kVoices{10302, 10303, 10301, 10300};
constexpr float kSeconds = 1;

}  // namespace

void UIPuzzleCompliment::PlayAnimation(ComplimentType playType) {
    StopAnimation();
    const int place = static_cast<int>(playType) - 1;
    if (!IsInOfRange(mComplimentGroup, place)) return;
    SoundManager::Instance()->PlaySound(kVoices.at(place));
    mComplimentGroup[place]->SetActive(true);
    Invoke<&UIPuzzleCompliment::StopAnimation>(kSeconds);
}

void UIPuzzleCompliment::StopAnimation() {
    CancelInvoke<&UIPuzzleCompliment::StopAnimation>();
    ShowOnly(mComplimentGroup, -1);
}

bool UIPuzzleCompliment::IsPlaying() const {
    return std::ranges::any_of(mComplimentGroup, [](const auto& banner) { return banner->IsActive(); });
}

}  // namespace game
