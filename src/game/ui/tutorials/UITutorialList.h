#pragma once

#include <vector>

#include "engine/core/Function.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/TutorialTables.h"
#include "game/ui/tutorials/UITutorialPage.h"
#include "game/windows/UIBaseWindow.h"
#include "game/windows/widgets/UIListView.h"

namespace game {

// All lessons, to be read again; those still to come are locked.
class UITutorialList final : public UIBaseWindow {
  public:
    engine::Ref<UITutorialPage> mPage;
    engine::Ref<UIListView> mScroll;
    DESCRIBE(UITutorialList, UIBaseWindow, mPage, mScroll)
    DESCRIBE_METHODS(OnClose)

    void SetInfo(Info data) override;
    void OnSelectedItem(int index);
    void OnClose();
    bool OnKeyEscapeExcute() override {
        OnClose();
        return true;
    }
    bool IsKeyEscapeExcute() const override { return true; }

  private:
    void OnScrollUpdateItem(int index, engine::SceneObject& object);
    void ShowSelected();
    engine::Routine ShowPictures();

    RowList<TutorialTable> mTutorials;          // all of them, as they come in the game
    RowList<TutorialTable> mShowTutorialsList;  // those that the player has met, the newest first
    int mSelectedCount = 0;
    engine::RoutineHandle mPictures;
};

// A row of the list: the tutorial's picture, or a lock.
class UIScrollItemTutorial final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mOnObject;   // shown if it is selected
    engine::Ref<engine::SceneObject> mNonObject;  // shown if it is still locked
    engine::Ref<engine::SpriteWidget> mIcons;
    DESCRIBE(UIScrollItemTutorial, engine::Component, mOnObject, mNonObject, mIcons)
    DESCRIBE_METHODS(OnClick)

    using ClickAction = engine::Function<void(int index)>;
    void SetInfo(int index, int selectIndex, const TutorialTable& table, ClickAction clickAction);
    void OnClick();

  private:
    ClickAction mClickAction;
    int mIndex = 0, mSelectIndex = 0;
    bool mIsLocked = false;
};

}  // namespace game
