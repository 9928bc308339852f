#pragma once

#include <vector>

#include "engine/platform/VideoPlayer.h"
#include "engine/widgets/Label.h"
#include "game/ui/movies/SmiLoader.h"
#include "game/ui/movies/UIMovieController.h"

namespace game {

// What is said in a film, below or above in it. It stays until the next words.
class UIMovieSubtitles : public engine::Component {
  public:
    engine::Ref<engine::Label> mSubTitleBottomLabel, mSubTitleTopLabel;
    DESCRIBE(UIMovieSubtitles, engine::Component, mSubTitleBottomLabel, mSubTitleTopLabel)

    void SetTitleWidth(float width, engine::VideoPlayer& clip, SmiLoader::Subtitles subtitleList);

  protected:
    void OnUpdate() override;

    engine::Ref<engine::VideoPlayer> mVideoClip;

  private:
    std::vector<SubtitleSMI> mSubtitleList;
};

// And controls, which a tap brings and takes away.
class UIMovieSubtitlesAndController final : public UIMovieSubtitles {
  public:
    engine::Ref<UIMovieController> mController;
    float mControllerWidth = 320;
    DESCRIBE(UIMovieSubtitlesAndController, UIMovieSubtitles, mController, mControllerWidth)
    DESCRIBE_METHODS(OnClickControll)

    void SetDifferWidth(int differWidth) { mDifferWidth = static_cast<float>(differWidth); }
    void OnClickControll();

  private:
    void MovieControllerOn();

    float mDifferWidth = 0;  // free beside the film
};

}  // namespace game
