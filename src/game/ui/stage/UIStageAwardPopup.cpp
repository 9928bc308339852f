#include "game/ui/stage/UIStageAwardPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/media/SoundManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageAwardPopup> kClass;

constexpr int kNoticeSound = 800;
constexpr float kSeconds = 1.8f;

}  // namespace

void UIStageAwardPopup::SetInfo(Info data) {
    UIEvent::SendExpression(ExpressionAni::PROGRESS);
    UIBasePopup::SetInfo(std::move(data));
    SoundManager::Instance()->PlaySound(kNoticeSound);
    SoundManager::Instance()->PlaySound(SoundManager::mAwardBgmSound);
    CancelInvoke<&UIStageAwardPopup::ClosePopup>();
    Invoke<&UIStageAwardPopup::ClosePopup>(kSeconds);
}

}  // namespace game
