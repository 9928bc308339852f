#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Runtime.h"
#include "game/foundation/Event.h"
#include "game/foundation/MonoSingleton.h"
#include "simulator/PuzzleSimulateTask.h"

namespace game {

ENUM(SimulatorState, Idle, Running, Terminated)

// Runs tasks one after the other. It needs a scene with a PuzzleBoardScroller and nothing else.
class PuzzleSimulator final : public MonoSingleton<PuzzleSimulator>, private engine::FrameSystem {
  public:
    std::vector<std::unique_ptr<PuzzleSimulateTask>> mPSimulateTasks;
    PuzzleSimulatorConfig CurrentConfig;
    DESCRIBE(PuzzleSimulator, MonoSingleton<PuzzleSimulator>)

    Event<PuzzleSimulateTask&> TaskRunnigListener;
    Event<> TaskTerminatedListener;  // the last one has finished

    SimulatorState CurrentState() const { return mState; }
    PuzzleSimulateTask* GetRunningTask() const;
    void OnStartTaskRunnig();
    void OnNextTaskRunnig();
    void OnTerminateTask(PuzzleSimulateTask& task);

    // Tasks and configuration, as files in the application's folder.
    bool OnSerialize();
    void OnDeserialize();  // those without a file stay as they are

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;
    void OnApplicationQuit() override;

  private:
    void RunStep(engine::FrameStep step) override;
    engine::Routine Launch();
    bool HasNextTask() const;
    std::string FilePath(std::string_view kind) const;

    SimulatorState mState = SimulatorState::Idle;
    int mRunningTaskNum = 0;
};

}  // namespace game
