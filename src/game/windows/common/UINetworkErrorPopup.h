#pragma once

#include "engine/widgets/Label.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

// Says that the server or the network failed. Texts are those of the tables.
class UINetworkErrorPopup final : public UIBaseWindow {
  public:
    engine::Ref<engine::Label> mTitle, mDescription, mButtonName;
    DESCRIBE(UINetworkErrorPopup, UIBaseWindow, mTitle, mDescription, mButtonName)
    DESCRIBE_METHODS(OnConfirm)

    // Nothing while one is open already: its question and its action stay.
    static UINetworkErrorPopup* OpenModal(int title, int descripition, int buttonName,
                                          engine::Callback onClose);
    static UINetworkErrorPopup* OpenModal(engine::Callback onClose = {});  // the server can't be reached
    // The error's number stands behind the description unless it is negative.
    static UINetworkErrorPopup* Open(int title, int descripition, int buttonName, engine::Callback onClose,
                                     int errNum);

    void SetInfo(Info data) override;
    void Close() override;
    void OnConfirm() { Close(); }
    bool OnKeyEscapeExcute() override;
};

}  // namespace game
