#pragma once

#include "engine/widgets/SpriteWidget.h"
#include "game/ui/tutorials/TutorialStepBase.h"
#include "game/windows/UIBaseWindow.h"

// The lessons away from the board. Their templates point at a button in the window behind them, but take the
// touch themselves: the step does what the button would have done, and the tutorial goes on.

namespace game {

// In town: where the next stage begins.
class TutorialStep1 final : public TutorialStepBase {
  public:
    DESCRIBE(TutorialStep1, TutorialStepBase)
    DESCRIBE_METHODS(OnClickStageReady)

    void OnClickStageReady();
};

// After a stage: the way back to town.
class TutorialStep2 final : public TutorialStepBase {
  public:
    DESCRIBE(TutorialStep2, TutorialStepBase)
    DESCRIBE_METHODS(OnClickHome)

    void OnClickHome();

  protected:
    void PreRunNextStepAction() override;
};

// The collection book: how its first picture is completed.
class TutorialStep3 final : public TutorialStepBase {
  public:
    DESCRIBE(TutorialStep3, TutorialStepBase)
    DESCRIBE_METHODS(OnClickGoods, OnClickUsePiece, OnClickComplete, OnClickClose)

    void OnClickGoods();
    void OnClickUsePiece() { Click("OnClickUsePiece"); }
    void OnClickComplete() { Click("OnClickCompletClose"); }
    void OnClickClose() { Click("OnClickClose"); }
    void Close() override;

  protected:
    void PreRunNextStepAction() override;

  private:
    void Click(std::string_view method);

    engine::Ref<engine::SceneObject> mUIWindowCollect;
};

// Before a stage: the items that can be taken along.
class TutorialStep4 final : public TutorialStepBase {
  public:
    DESCRIBE(TutorialStep4, TutorialStepBase)
    DESCRIBE_METHODS(OnClickItem)

    void OnClickItem();
};

// Shows pages of the help, one after the other.
class TutorialStep5 final : public TutorialStepBase {
  public:
    DESCRIBE(TutorialStep5, TutorialStepBase)

  protected:
    void PreRunNextStepAction() override { mGoesOnWhenSaid = true; }
};

// In town: the player's own page.
class TutorialStep6 final : public TutorialStepBase {
  public:
    engine::Ref<engine::SpriteWidget> mProfileImage;
    DESCRIBE(TutorialStep6, TutorialStepBase, mProfileImage)
    DESCRIBE_METHODS(OnAvatarClick)

    void OnAvatarClick();

  protected:
    void Initialize() override;
};

}  // namespace game
