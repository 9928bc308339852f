#include "game/ui/lobby/UIBoxRewardPopup.h"

#include <string>

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/media/SoundManager.h"
#include "game/player/Stages.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIBoxRewardPopup> kClass;

constexpr int kStarBox = 1046012, kStageText = 1002130;
constexpr int kGiftBoxSound = 121;
constexpr float kUntilGoodsCount = 1;  // the box has opened by then

}  // namespace

void UIBoxRewardPopup::Open(bool isStarBox, int itemIndex, int itemCount) {
    auto* popup = UIManager::Instance().OpenModalWindow<UIBoxRewardPopup>();
    if (!popup) return UIEvent::Invoke<EventGoodsChange>();
    popup->SetItemInfo(isStarBox, itemIndex, itemCount);
}

void UIBoxRewardPopup::SetItemInfo(bool isStarBox, int itemIndex, int itemCount) {
    mBoxAni->SetInteger("box", isStarBox ? 1 : 2);
    mTitle->text =
        isStarBox ? GameTableManager::GetText(kStarBox)
                  : GameTableManager::GetText(
                        kStageText, CachingManager::ConvertStageNum(CachingManager::GetClearGachaStage()));
    mCount->SetInfo(itemIndex, itemCount);
    SoundManager::Instance()->PlaySound(kGiftBoxSound);
    UIUtils::DelayUnScaledTime(kUntilGoodsCount, [] { UIEvent::Invoke<EventGoodsChange>(); });
}

}  // namespace game
