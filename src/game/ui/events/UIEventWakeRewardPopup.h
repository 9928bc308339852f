#pragma once

#include "game/ui/events/UIEventRewards.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// What a battery of the alarm clock may give.
class UIEventWakeRewardPopup final : public UIBasePopup {
  public:
    engine::Ref<UIEventRewards> mRewardList;
    DESCRIBE(UIEventWakeRewardPopup, UIBasePopup, mRewardList)

  protected:
    void OnCreated() override;
};

}  // namespace game
