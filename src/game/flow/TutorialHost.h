#pragma once

#include "engine/core/Function.h"
#include "game/foundation/Host.h"
#include "game/tables/StageTables.h"

namespace game {

// What rooms below the tutorials tell them. Until those are there, nothing is taught.
class TutorialHost : public Host<TutorialHost> {
  public:
    virtual ~TutorialHost() = default;

    virtual void StageReadyTutorial(StageModeType /*mode*/, int /*stageIndex*/) {}
    // What the town tells before the stage shows its goals.
    virtual void StageStory(const StageTableBase& /*stage*/, engine::Callback onEnd) { onEnd(); }
    virtual void StageStartTutorial(const StageTableBase& /*stage*/) {}
    virtual void StageEndTutorial(const StageTableBase& /*stage*/) {}
    virtual void StageStartTutorialEnd(const StageTableBase& /*stage*/) {}  // it was cleared
    virtual bool IsTutorialPlay() { return false; }
    virtual void TutorialStepStop() {}        // the running step, if there is one
    virtual void RunStep(int /*index*/) {}
    virtual void EndStep(int /*index*/) {}    // the player did it by himself
    virtual void InitializeCompleteData() {}  // what the server said to be finished: it says it anew
};

}  // namespace game
