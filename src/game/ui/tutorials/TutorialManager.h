#pragma once

#include <string_view>

#include "engine/core/Ref.h"
#include "game/flow/TutorialHost.h"
#include "game/foundation/Singleton.h"
#include "game/ui/tutorials/TutorialStepBase.h"

namespace game {

// Decides when something is taught, and remembers what the player has learnt: each tutorial comes until it
// was finished once. One runs at a time; what is asked for meanwhile is dropped.
class TutorialManager final : public Singleton<TutorialManager>, public TutorialHost {
  public:
    TutorialManager() { TutorialHost::Set(this); }
    ~TutorialManager() override { TutorialHost::Set(nullptr); }

    void RunStep(int index);
    void EndStep(int index);  // also of one that was finished in another way than by its window

    // --- What the rooms below tell
    void StageReadyTutorial(StageModeType mode, int stageIndex) override;
    void StageStartTutorial(const StageTableBase& stage) override;
    void StageEndTutorial(const StageTableBase& stage) override;
    void StageStartTutorialEnd(const StageTableBase& stage) override;
    void TutorialStepStop() override;
    bool IsTutorialPlay() override { return static_cast<bool>(mStepBase); }

  private:
    bool CreateStepClass(std::string_view className);

    engine::Ref<TutorialStepBase> mStepBase;  // the open window
};

}  // namespace game
