#pragma once

#include "game/foundation/Host.h"

namespace game {

enum class StageState { Idle, Started, Finished, PhaseTransStarted, PhaseTransFinished, PhaseTrans, Paused };

// What rooms below the stage ask of the running one. Without a stage it is idle.
class StageHost : public Host<StageHost> {
  public:
    virtual ~StageHost() = default;

    virtual StageState GetState() { return StageState::Idle; }
    virtual bool IsAwarding() { return false; }
    // An interrupted stage is kept and can go on.
    virtual bool HasInterruptedStage() { return false; }
};

}  // namespace game
