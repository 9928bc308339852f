#include "game/ui/goods/UIItemCount.h"

#include "engine/core/DescribeClasses.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIItemCount> kClass;

}  // namespace

void UIItemCount::SetInfo(int itemId, std::int64_t count) {
    UIUtils::ShowItem(mStandardItem, mItemParent.Get(), itemId);
    mItemCount->text = UIUtils::GetCountComma(count);
}

}  // namespace game
