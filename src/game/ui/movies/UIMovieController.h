#pragma once

#include "engine/core/Function.h"
#include "engine/platform/VideoPlayer.h"
#include "engine/widgets/Slider.h"

namespace game {

// The controls of a film. They hide by themselves while it runs.
class UIMovieController final : public engine::Component {
  public:
    engine::Ref<engine::Slider> mSlider;
    engine::Ref<engine::SceneObject> mPlayBtn, mPauseBtn;
    DESCRIBE(UIMovieController, engine::Component, mSlider, mPlayBtn, mPauseBtn)
    DESCRIBE_METHODS(OnStartClick, OnPauseClick, OnNextClick, OnPreClick, OnExitClick)

    void SetMovieClip(engine::VideoPlayer& videoPlayer, engine::Callback closeAction);
    void OnStartClick();
    void OnPauseClick();
    void OnNextClick();
    void OnPreClick();
    void OnSliderValueChange();
    void OnExitClick();
    void InvokeClose();  // in a moment, unless the film is paused
    void Close();

  protected:
    void OnCreated() override;
    void OnUpdate() override;

  private:
    void ShowButtons();
    void Step(float seconds);

    engine::Ref<engine::VideoPlayer> mVideoClip;  // while the controls are shown
    engine::Callback mCloseAction;
};

}  // namespace game
