#include "game/ui/stage/UIStageReadyItem.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "engine/core/WhileAlive.h"
#include "game/player/Goods.h"
#include "game/tables/TextTables.h"
#include "game/ui/stage/UIItemShops.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageReadyItem> kClass;
constexpr float kTakenAfterPurchase = 0.35f, kPressed = 0.5f;

}  // namespace

void UIStageReadyItem::Set(Row<ItemTable> skill, bool isReset) {
    mSkill = std::move(skill);
    if (!mSkill) return;
    mIcon->SetSprite(mSkill->icon);
    mIconActive->SetSprite(mSkill->icon);
    const std::string name = GameTableManager::GetText(mSkill->name);
    mName->text = name;
    mNameActive->text = name;
    SkillCountRefresh();
    if (isReset) mObjCheck->SetActive(false);
}

void UIStageReadyItem::SkillCountRefresh() {
    const std::int64_t count = mSkill ? CachingManager::GetItemCount(mSkill->index) : 0;
    mIcon->color = count != 0 ? engine::Color() : mNotHaveColor;
    ShowOnly(mCountGroup, count != 0 ? 1 : 0);
    mlabelCnt->text = engine::Format("x{0}", count);
    if (count == 0) SetShop();
}

void UIStageReadyItem::SetShop() {
    Show(mShopAd, false);
}

bool UIStageReadyItem::IsChecked() const {
    return mObjCheck->IsActiveSelf();
}

int UIStageReadyItem::GetUseItemIndex() const {
    return IsChecked() && mSkill ? mSkill->index : -1;
}

void UIStageReadyItem::OnClickButton() {
    if (!mSkill) return;
    if (CachingManager::GetItemCount(mSkill->index) > 0) {
        mPress.Stop();
        mPress = StartRoutine(PressRoutine());
        Show(mObjCheck, !IsChecked());
        return;
    }
    auto* shop = UIManager::Instance().OpenModalWindow<UIWindowStageReadyShop>();
    if (!shop) return;
    shop->Init(*mSkill, engine::WhileAlive(this, [this] { ItemBuyAniStart(); }));
}

void UIStageReadyItem::ItemBuyAniStart() {
    SkillCountRefresh();
    UIUtils::DelayUnScaledTime(kTakenAfterPurchase, engine::WhileAlive(this, [this] {
                                   if (!IsChecked()) OnClickButton();
                               }));
}

engine::Routine UIStageReadyItem::PressRoutine() {
    mBuyAni->SetBool("press", false);
    co_await engine::NextFrame();
    mBuyAni->SetBool("press", true);
    co_await engine::Seconds(kPressed);
    mBuyAni->SetBool("press", false);
}

}  // namespace game
