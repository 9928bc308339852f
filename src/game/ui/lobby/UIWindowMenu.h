#pragma once

#include "engine/widgets/Label.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// The gear's menu. Today's gift stands above the rest until it is taken.
class UIWindowMenu final : public UIBasePopup {
  public:
    engine::Ref<engine::SceneObject> mAttendButton;
    engine::Ref<engine::Label> mDay;       // on it
    engine::Ref<engine::SceneObject> mToday, mLater;  // to be taken now, or after the first lessons
    engine::Ref<engine::Widget> mCounter;             // lower without the gift
    DESCRIBE(UIWindowMenu, UIBasePopup, mAttendButton, mDay, mToday, mLater, mCounter)
    DESCRIBE_METHODS(OnAttend, OnSetting, OnBoard, OnSocialPage, OnHideUI)

    void SetInfo(Info data) override;
    void OnAttend();
    void OnSetting();
    void OnBoard();
    void OnSocialPage();
    void OnHideUI();

  protected:
    void OnCreated() override;

  private:
    void ShowGift();
};

}  // namespace game
