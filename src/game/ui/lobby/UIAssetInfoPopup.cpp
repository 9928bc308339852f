#include "game/ui/lobby/UIAssetInfoPopup.h"

#include <string>

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAssetInfoPopup> kClass;

}  // namespace

void UIAssetInfoPopup::SetAssetInfo(std::int64_t diamond, std::int64_t paidDiamond) {
    mFreeDiamondCount->text = std::to_string(diamond - paidDiamond);
    mPaidDiamondCount->text = std::to_string(paidDiamond);
}

}  // namespace game
