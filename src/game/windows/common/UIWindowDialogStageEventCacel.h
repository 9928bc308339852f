#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/windows/UIBaseDialogWindow.h"

namespace game {

// Warns that leaving the stage loses progress in an event.
class UIWindowDialogStageEventCacel final : public UIBaseDialogWindow {
  public:
    engine::Ref<engine::Label> mName, mDescription, mCount;
    engine::Ref<engine::SpriteWidget> mIcon;
    DESCRIBE(UIWindowDialogStageEventCacel, UIBaseDialogWindow, mName, mDescription, mCount, mIcon)

    // A count of 0 isn't shown. Nothing is called if the dialog can't be opened.
    static UIWindowDialogStageEventCacel* Open(std::string name, std::string description,
                                               std::string_view spriteName, int count, CallBack callback);

    bool OnKeyEscapeExcute() override;

  private:
    void SetCount(int count);
};

}  // namespace game
