#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Component.h"

namespace engine {

struct AnimatorController;

// Plays the states of a controller on its object and those below. Names that the controller lacks are
// ignored, and without a controller nothing happens.
class Animator : public Component {
  public:
    std::string controller;  // by name, as in data/animators
    bool realTime = false;   // for windows that open while game time stands still
    DESCRIBE(Animator, Component, controller, realTime)

    void SetController(std::shared_ptr<const AnimatorController> controller);

    // A trigger stays set until a transition takes it.
    void SetTrigger(std::string_view name);
    void ResetTrigger(std::string_view name);
    void SetInteger(std::string_view name, int value);
    void SetBool(std::string_view name, bool value);
    bool GetBool(std::string_view name) const;

    // Enters a state from its beginning, or at a normalised time: at 1 its end picture stands, without
    // events.
    void Play(std::string_view state, float normalizedTime = 0);
    std::string_view CurrentState() const;
    float NormalizedTime() const;  // goes on past 1 when the state lasts longer than its clip

  private:
    std::shared_ptr<const AnimatorController> mController;
};

}  // namespace engine
