#pragma once

#include "game/ui/events/UIEventRewards.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// What the capsules hold; those drawn today have a tick.
class UIEventCapsuleRewardPopup final : public UIBasePopup {
  public:
    engine::Ref<UIEventRewards> mRewards;
    DESCRIBE(UIEventCapsuleRewardPopup, UIBasePopup, mRewards)

    void SetInfo(Info data) override;
};

}  // namespace game
