#pragma once

#include "engine/core/Component.h"

// Opens the windows around a stage, for a player who has come some way.
class StageGallery final : public engine::Component {
  public:
    DESCRIBE(StageGallery, engine::Component)
    DESCRIBE_METHODS(OnClickReady, OnClickPause, OnClickContinue, OnClickLost, OnClickResult)

    void OnClickReady();
    void OnClickPause();
    void OnClickContinue() { Continue(0); }
    void OnClickLost() { Continue(3); }
    void OnClickResult();

  protected:
    void OnCreated() override;

  private:
    void Continue(int count);
};
