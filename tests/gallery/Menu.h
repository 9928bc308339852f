#pragma once

#include "game/windows/UIBasePopup.h"

// Opens the windows of the gallery, and the dialogs that all of the game uses.
class Menu final : public engine::Component {
  public:
    DESCRIBE(Menu, engine::Component)
    DESCRIBE_METHODS(OnClickShow, OnClickDialog, OnClickQuestion, OnClickToast, OnClickError, OnClickCommon,
                     OnClickWait, OnClickTwoButtons, OnClickTip, OnClickLoading, OnClickPatch, OnClickUpdate,
                     OnClickRating, OnClickConsole)

    // Another template of the gallery, called like the button.
    void OnClickShow(engine::SceneObject* button);
    void OnClickDialog();
    void OnClickQuestion();
    void OnClickToast();
    void OnClickError();
    void OnClickCommon();
    void OnClickWait();
    void OnClickTwoButtons();
    // For three seconds each.
    void OnClickTip();
    void OnClickLoading();
    void OnClickPatch();
    void OnClickUpdate();
    void OnClickRating();
    void OnClickConsole();

  protected:
    void OnUpdate() override;  // the back key, which belongs to the scenes of the game
};

// A window that asks something in front of it.
class SettingsDemo final : public game::UIBasePopup {
  public:
    DESCRIBE(SettingsDemo, game::UIBasePopup)
    DESCRIBE_METHODS(OnClickChange)

    void OnClickChange();
};
