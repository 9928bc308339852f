#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/windows/UIBaseDialogWindow.h"

namespace game {

// Warns that what an event has brought is lost with this stage.
class UIWindowDialogStageEventCacel final : public UIBaseDialogWindow {
  public:
    using CallBack = engine::Function<void(DialogButtonClickType)>;

    engine::Ref<engine::Label> mName, mDescription, mCount;
    engine::Ref<engine::SpriteWidget> mIcon;
    DESCRIBE(UIWindowDialogStageEventCacel, UIBaseDialogWindow, mName, mDescription, mCount, mIcon)

    // A count of 0 isn't shown. Nothing is called if the dialog can't be opened.
    static UIWindowDialogStageEventCacel* Open(std::string name, std::string description,
                                               std::string_view spriteName, int count, CallBack callback);

    void OnConfirmClick() override { Answer(DialogButtonClickType::Confirm); }
    void OnClose() override { Answer(DialogButtonClickType::Cancel); }
    bool OnKeyEscapeExcute() override;
    bool IsKeyEscapeExcute() const override { return true; }

  private:
    void SetCount(int count);
    void Answer(DialogButtonClickType clicked);

    CallBack mCallBack;
};

}  // namespace game
