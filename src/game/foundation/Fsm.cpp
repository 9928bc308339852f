#include "game/foundation/Fsm.h"

#include <utility>

namespace game {

void Fsm::Update() {
    if (exitState || nextState) return;
    if (const std::shared_ptr<FsmState> state = currentState) state->Update();
}

void Fsm::LateUpdate() {
    if (exitState) {
        if (const std::shared_ptr<FsmState> state = currentState) state->OnExit();
        exitState = false;
        currentState = nullptr;
    }
    if (nextState) {
        currentState = std::exchange(nextState, nullptr);
        const std::shared_ptr<FsmState> state = currentState;
        state->OnEnter();
    }
}

void Fsm::OnApplicationPaused() {
    if (!exitState && currentState) currentState->OnPause();
}

void Fsm::OnApplicationResumed() {
    if (!exitState && currentState) currentState->OnResume();
}

void Fsm::ChangeState(std::shared_ptr<FsmState> newState) {
    nextState = std::move(newState);
    exitState = true;
}

void Fsm::OnDestroyed() {
    currentState = nullptr;
    nextState = nullptr;
}

}  // namespace game
