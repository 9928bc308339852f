#pragma once

#include "game/ui/lobby/UIOptionPopup.h"

namespace game {

// Whom to ask, and what there is to read.
class UIOptionSupport final : public UIOptionPageBase {
  public:
    engine::Ref<engine::SceneObject> mBtnManage;
    std::vector<engine::Ref<engine::SceneObject>> mLawButtons;  // in its place in Japan
    DESCRIBE(UIOptionSupport, UIOptionPageBase, mBtnManage, mLawButtons)
    DESCRIBE_METHODS(OnServiceCenter, OnCoupon, OnGoodsInformation, OnOfficialPage, OnPage)

    void ShowPage(bool isShow) override;
    void OnServiceCenter();
    void OnCoupon();
    void OnGoodsInformation();
    void OnOfficialPage();
    void OnPage(int address);  // a text of the tables
};

}  // namespace game
