#pragma once

#include "engine/widgets/InputLock.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/ResourceTables.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// The avatar that was drawn introduces itself.
class UIWindowGachaResult final : public UIBasePopup {
  public:
    engine::Ref<engine::SpriteWidget> mCharacter, mBody;
    engine::Ref<engine::Label> mName;
    DESCRIBE(UIWindowGachaResult, UIBasePopup, mCharacter, mBody, mName)

    void SetInfo(Info data) override;  // UIWindowGachaResultData
    void SetUI(const AvatarTable& avatar, engine::Callback onFinish);

  private:
    void InvokeClickLockFalse() { mClickLock.Unlock(); }

    engine::InputLock mClickLock{*this};
};

}  // namespace game
