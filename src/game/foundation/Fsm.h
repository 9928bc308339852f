#pragma once

#include <memory>

#include "game/foundation/FsmState.h"

namespace game {

// Runs one state at a time. A change is only noted; the late step of the frame performs it.
class Fsm {
  public:
    virtual ~Fsm() = default;

    virtual void Update();      // steps the current state, unless a change is due
    virtual void LateUpdate();  // leaves the current state and enters the next
    virtual void OnApplicationPaused();
    virtual void OnApplicationResumed();
    virtual void ChangeState(std::shared_ptr<FsmState> newState);  // nothing: no state follows
    virtual void OnDestroyed();
    virtual void OnApplicationUnloadScene() {}
    virtual void OnApplicationQuit() {}

    bool ExitState() const { return exitState; }  // a change is due
    bool IsNullState() const { return !currentState && !nextState; }

  private:
    bool exitState = false;
    std::shared_ptr<FsmState> currentState;
    std::shared_ptr<FsmState> nextState;
};

}  // namespace game
