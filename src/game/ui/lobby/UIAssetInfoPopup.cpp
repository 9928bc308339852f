#include "game/ui/lobby/UIAssetInfoPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAssetInfoPopup> kClass;

}  // namespace

void UIAssetInfoPopup::SetAssetInfo(std::int64_t diamond, std::int64_t paidDiamond) {
    mFreeDiamondCount->text = UIUtils::GetCountComma(diamond - paidDiamond);
    mPaidDiamondCount->text = UIUtils::GetCountComma(paidDiamond);
}

}  // namespace game
