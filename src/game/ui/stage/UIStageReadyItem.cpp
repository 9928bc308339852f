#include "game/ui/stage/UIStageReadyItem.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "engine/core/WhileAlive.h"
#include "game/player/Goods.h"
#include "game/tables/TextTables.h"
#include "game/ui/stage/UIItemShops.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageReadyItem> kClass;
constexpr float kTakenAfterPurchase = 0.35f, kPressed = 0.5f;

}  // namespace

void UIStageReadyItem::OnCreated() {
    UIExtension::FindIfMissing(mObjCheck, Object(), "item_btn_check");
    UIExtension::FindIfMissing(mIcon, Object(), "spr_item");
    UIExtension::FindIfMissing(mlabelCnt, Object(), "count_bg_0/count_Label");
    if (mButton->onClick.IsEmpty()) mButton->onClick.Add([this] { OnClickButton(); });
}

void UIStageReadyItem::Set(Row<ItemTable> skill, bool isReset) {
    mSkill = std::move(skill);
    if (!mSkill) return;
    UIExtension::SetSprite(mIcon.Get(), mSkill->icon);
    UIExtension::SetSprite(mIconActive.Get(), mSkill->icon);
    const std::string name = GameTableManager::GetText(mSkill->name);
    UIExtension::SetText(mName.Get(), name);
    UIExtension::SetText(mNameActive.Get(), name);
    SkillCountRefresh();
    if (isReset) mObjCheck->SetActive(false);
}

void UIStageReadyItem::SkillCountRefresh() {
    const std::int64_t count = mSkill ? CachingManager::GetItemCount(mSkill->index) : 0;
    UIExtension::SetColor(mIcon.Get(), count != 0 ? engine::Color() : mNotHaveColor);
    for (std::size_t i = 0; i < mCountGroup.size(); ++i) {
        if (mCountGroup[i]) mCountGroup[i]->SetActive((i == 1) == (count != 0));
    }
    UIExtension::SetText(mlabelCnt.Get(), engine::Format("x{0}", count));
    if (count == 0) SetShop();
}

void UIStageReadyItem::SetShop() {
    Show(mShopAd, false);
}

bool UIStageReadyItem::IsChecked() const {
    return mObjCheck && mObjCheck->IsActiveSelf();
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
