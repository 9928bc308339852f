#pragma once

#include "game/ui/events/UIEventRewards.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// What the magic pot may brew.
class UIEventMagicpotGachaWindow final : public UIBasePopup {
  public:
    engine::Ref<UIEventRewards> mGoldRewards, mHeartRewards;
    DESCRIBE(UIEventMagicpotGachaWindow, UIBasePopup, mGoldRewards, mHeartRewards)

  protected:
    void OnCreated() override;
};

}  // namespace game
