#pragma once

#include "engine/core/Component.h"

// Opens the windows around a stage, for a player who has come some way.
class StageGallery final : public engine::Component {
  public:
    DESCRIBE(StageGallery, engine::Component)
    DESCRIBE_METHODS(OnClickReady, OnClickPause, OnClickContinue, OnClickLost, OnClickResult, OnClickLesson)

    void OnClickReady();
    void OnClickPause();
    void OnClickContinue() { Continue(0); }
    void OnClickLost() { Continue(3); }
    void OnClickResult();
    void OnClickLesson(engine::SceneObject* button);  // the button is named after the lesson's class

  protected:
    void OnCreated() override;

  private:
    void Continue(int count);
};
