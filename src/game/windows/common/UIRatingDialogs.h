#pragma once

#include <vector>

#include "game/windows/UIBaseDialogWindow.h"

namespace game {

// Asks for the player's opinion. The back key leaves it open: it only means that he wants no such questions.
class UIRatingDialog : public UIBaseWindow {
  public:
    using CallBack = engine::Function<void(DialogButtonClickType)>;

    DESCRIBE(UIRatingDialog, UIBaseWindow)
    DESCRIBE_METHODS(OnClickConfirm, OnClickClose)

    static bool IsAnswered();  // he has said what he thinks, or doesn't want to
    static void SetAnswered();

    void OnClickConfirm() { Answer(DialogButtonClickType::Confirm); }
    void OnClickClose() { Answer(DialogButtonClickType::Cancel); }
    bool OnKeyEscapeExcute() override;
    bool IsKeyEscapeExcute() const override { return true; }

  protected:
    CallBack mCallBack;

  private:
    void Answer(DialogButtonClickType clicked);
};

// Whether he likes the game.
class UIWindowDialogAppraise final : public UIRatingDialog {
  public:
    DESCRIBE(UIWindowDialogAppraise, UIRatingDialog)

    static UIWindowDialogAppraise* Open(CallBack callBack);
};

// Then whether he says so in the store, or what he misses.
class UIWindowDialogReview final : public UIRatingDialog {
  public:
    std::vector<engine::Ref<engine::SceneObject>> mViewObject;  // one of them is shown
    DESCRIBE(UIWindowDialogReview, UIRatingDialog, mViewObject)

    static UIWindowDialogReview* Open(int index, CallBack callBack);
    void SetCallBack(int index, CallBack callBack);
};

namespace UIUtils {

// Whether he likes the game, and what follows from that. Nobody is asked offline, or while a store looks at
// this version.
void OpenAppraise();

}  // namespace UIUtils
}  // namespace game
