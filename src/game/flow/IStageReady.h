#pragma once

#include "engine/core/Function.h"

namespace game {

// The window from which every stage is started ("UIWindowStageReady"), for rooms that don't know it. Which
// stage it is stands in the player's save: CachingManager::SetLastSelectStage comes first.
class IStageReady {
  public:
    virtual ~IStageReady() = default;

    // Runs once the stage is paid for and the screen is dark. retry: it was being played.
    virtual void SetStageEnterEvent(bool retry, engine::Callback callback) = 0;
    virtual void SetStageCancelEvent(engine::Callback callback) = 0;
    // The league's season ended while the player looked at its stage.
    virtual void SetChallengeExpireEvent(engine::Callback callback) = 0;
    virtual void DirectStageStart() = 0;  // at once, without being asked

    static IStageReady* Open();  // nothing without that window
};

}  // namespace game
