#pragma once

#include "engine/widgets/Label.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// How many hearts the player has, and when the next one comes.
class UIWindowShopHeart final : public UIBasePopup {
  public:
    engine::Ref<engine::Label> mTime, mHeart, mHeartExplain;
    DESCRIBE(UIWindowShopHeart, UIBasePopup, mTime, mHeart, mHeartExplain)

  protected:
    void OnUpdate() override;
};

}  // namespace game
