#include "game/ui/events/UIScrollItemReward_EventFlorist.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemReward_EventFlorist> kClass;

std::string GetLimitText(const EventFloristTable& table, int timesBought) {
    constexpr int kOnce = 1004003, kToday = 1004006;
    if (table.limitType != LimitDayType::Once && table.limitType != LimitDayType::Day) return "";
    const int text = table.limitType == LimitDayType::Once ? kOnce : kToday;
    return GameTableManager::GetText(text, std::max(table.limitCount - timesBought, 0), table.limitCount);
}

}  // namespace

void UIScrollItemReward_EventFlorist::SetInfo(const EventFloristTable& table, std::int64_t flowers,
                                              int timesBought) {
    mRewardItemExplain->text = UIUtils::GetItemNameQuantity(table.itemId, table.itemCount);
    mLimitExplain->text = GetLimitText(table, timesBought);
    mTypeBackGround->SetSprite(table.limitType == LimitDayType::Once ? "label-berry" : "label-fig");
    mTypeBackGround->Object().SetActive(!mLimitExplain->text.empty());
    UIUtils::ShowItem(mStandardItem, mItemParent.Get(), table.itemId);
    mBuyNeedCount->text = std::to_string(table.price);
    const bool isSoldOut = timesBought >= table.limitCount;
    mSoldOut->SetActive(isSoldOut);
    mButton->Object().SetActive(!isSoldOut);
    mButton->argument = table.index;
    UIExtension::SetButtonEnable_State(mButton.Get(), flowers >= table.price);
}

}  // namespace game
