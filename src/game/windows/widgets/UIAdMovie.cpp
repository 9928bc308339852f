#include "game/windows/widgets/UIAdMovie.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/net/GameAccountManager.h"
#include "game/player/Purchases.h"
#include "game/services/Now.h"
#include "game/tables/ConfigurationTables.h"
#include "game/windows/UIExtension.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAdMovie> kClass;

}  // namespace

void UIAdMovie::Find() {
    mBtn = Object().GetComponent<engine::Widget>();
    mObjCount = Object().FindDeep("spr_icon_bg");
    mObjNew = Object().FindDeep("spr_alarm");
    mLabelCount = mObjCount ? mObjCount->GetComponentInChildren<engine::Label>(true) : nullptr;
}

int UIAdMovie::BtnHeight() const {
    constexpr int kUsual = 80;
    return mBtn ? static_cast<int>(mBtn->size.y) : kUsual;
}

void UIAdMovie::DisableCount() {
    Find();
    if (mObjCount) mObjCount->SetActive(false);
}

void UIAdMovie::UpdateCount() {
    const int index = GameTableManager::ContentsConf()->freeGold;
    const Row<ShopTable> product = GameTableManager::GetNullableData<ShopTable>(index);
    const int limit = product ? product->limitCount : 0;
    const auto bought = product ? CachingManager::GetCopyLimitInfo(index) : std::nullopt;
    if (bought && mObjNew) {
        mObjNew->SetActive(Now() >= bought->available);
    }
    const int left = limit - (bought ? bought->count : 0);
    Object().SetActive(left > 0);
    if (left <= 0) return;
    const bool isKnown = GameAccountManager::Instance().IsLoggedIn();
    UIExtension::SetText(mLabelCount.Get(),
                         engine::Format("{0}/{1}", isKnown ? std::to_string(left) : "*", limit));
}

}  // namespace game
