#pragma once

#include "engine/core/Function.h"
#include "game/ui/tutorials/UITutorialPage.h"

namespace game {

// Shows a page of the help in the middle of a tutorial, until the player has understood.
class UITutorialPopupStory final : public engine::Component {
  public:
    engine::Ref<UITutorialPage> mPage;
    DESCRIBE(UITutorialPopupStory, engine::Component, mPage)
    DESCRIBE_METHODS(OnConfirmClick)

    void SetStoryIndex(int index, engine::Callback onEnd);
    void OnConfirmClick();

  private:
    void ShowNext() { mPage->ShowNext(); }

    engine::Callback mEndCallback;
};

}  // namespace game
