#pragma once

#include <vector>

#include "engine/widgets/WidgetTween.h"

namespace game {

// Tweens that are played together.
struct TweenSimulatorData {
    bool mReversePlay = false;
    std::vector<engine::Ref<engine::WidgetTween>> mTweener;
    DESCRIBE(TweenSimulatorData, engine::NoBase, mReversePlay, mTweener)

    void Play();
};

// Plays one of its groups from the beginning, whenever an animation or a button asks for it.
class TweenSimulator final : public engine::Component {
  public:
    std::vector<TweenSimulatorData> mTweenSquence;
    DESCRIBE(TweenSimulator, engine::Component, mTweenSquence)
    DESCRIBE_METHODS(TweenPlay)

    void TweenPlay(int index);
};

}  // namespace game
