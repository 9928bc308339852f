#pragma once

#include "engine/widgets/Label.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// How much of the player's gold was given to him, and how much he has bought.
class UIAssetInfoPopup final : public UIBasePopup {
  public:
    engine::Ref<engine::Label> mFreeDiamondCount, mPaidDiamondCount;
    DESCRIBE(UIAssetInfoPopup, UIBasePopup, mFreeDiamondCount, mPaidDiamondCount)

    void SetAssetInfo(std::int64_t diamond, std::int64_t paidDiamond);  // all of it, and the bought part
};

}  // namespace game
