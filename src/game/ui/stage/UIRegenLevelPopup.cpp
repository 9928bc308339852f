#include "game/ui/stage/UIRegenLevelPopup.h"

#include <string>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/media/SoundManager.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIRegenLevelPopup> kClass;

constexpr int kMixingText = 1200002;
constexpr float kDotSeconds = 0.4f, kCloseSeconds = 0.2f;
constexpr std::size_t kMostDots = 3;

}  // namespace

void UIRegenLevelPopup::SetInfo(Info data) {
    UIBasePopup::SetInfo(std::move(data));
    CancelInvoke<&UIRegenLevelPopup::CloseNow>();
    mAnimateTextRoutine.Stop();
    mAnimateTextRoutine = StartRoutine(AnimateText());
    SoundManager::Instance()->PlaySound(SoundManager::mErrorSound);
}

engine::Routine UIRegenLevelPopup::AnimateText() {
    const std::string words = GameTableManager::GetText(kMixingText);
    for (std::size_t dots = 1;; dots = dots % kMostDots + 1) {
        mTextLabel->text = words + std::string(dots, '.');
        co_await engine::Seconds(kDotSeconds);
    }
}

void UIRegenLevelPopup::CloseTrigger() {
    mAnimator->SetTrigger("Close");
    mAnimateTextRoutine.Stop();
    if (!IsInvoking<&UIRegenLevelPopup::CloseNow>()) Invoke<&UIRegenLevelPopup::CloseNow>(kCloseSeconds);
}

}  // namespace game
