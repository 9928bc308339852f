#pragma once

#include "game/ui/goods/UIItemCount.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// What linking his account brings; it leads to the start picture, where he can.
class UIAccountConnectPopup final : public UIBasePopup {
  public:
    engine::Ref<UIItemCount> mReward;
    DESCRIBE(UIAccountConnectPopup, UIBasePopup, mReward)
    DESCRIBE_METHODS(OnConnectClick)

    void SetInfo(Info data) override;
    void OnConnectClick();
};

}  // namespace game
