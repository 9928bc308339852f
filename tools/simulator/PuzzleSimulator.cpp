#include "simulator/PuzzleSimulator.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "game/board/play/PuzzleConfiguration.h"
#include "game/content/FileUtils.h"
#include "game/tables/GameTableManager.h"

namespace game {
namespace {

struct SimulateTasks {
    std::vector<std::unique_ptr<PuzzleSimulateTask>> mPSimulateTasks;
    DESCRIBE(SimulateTasks, engine::NoBase, mPSimulateTasks)
};

const engine::DescribedClasses<PuzzleSimulator, SimulateTasks> kClasses;

template <class T>
bool ReadFile(const std::string& path, T& record) {
    const std::optional<std::string> text = engine::Files::Get().Load(path);
    if (!text) return false;
    const engine::Error error = engine::ReadJson(*text, record, FileUtils::kJsonForm);
    if (error) engine::LogError(path + ": " + error.text);
    return !error;
}

}  // namespace

// --- Its life

void PuzzleSimulator::OnEnabled() {
    engine::Runtime::Get().AddSystem(*this, {engine::FrameStep::WidgetEvents});
}

void PuzzleSimulator::OnDisabled() {
    engine::Runtime::Get().RemoveSystem(*this);
    TaskRunnigListener.RemoveAllListeners();
    TaskTerminatedListener.RemoveAllListeners();
}

void PuzzleSimulator::OnFirstFrame() {
    if (mPSimulateTasks.empty()) return;
    if (CurrentConfig.mLogSavePath.empty()) {
        CurrentConfig.mLogSavePath = engine::Files::Get().GetFolders().application + "/../SimulatorLogs";
    }
    mState = SimulatorState::Idle;
    mRunningTaskNum = 0;
    for (const auto& task : mPSimulateTasks) {
        task->SetSimulator(*this);
        task->Initialize(0);
    }
    StartRoutine(Launch());
}

engine::Routine PuzzleSimulator::Launch() {
    co_await GameTableManager::LoadResourcesTables();
    co_await GameTableManager::LoadBundleTables();
    PuzzleConfiguration::Load();
    co_await engine::NextFrame();
    OnStartTaskRunnig();
}

void PuzzleSimulator::OnApplicationQuit() {
    mState = SimulatorState::Idle;
    for (const auto& task : mPSimulateTasks) {
        if (task->CurrentTaskState() != SimulateTaskState::Terminated) task->Terminate(false, false);
    }
}

// --- Tasks

PuzzleSimulateTask* PuzzleSimulator::GetRunningTask() const {
    const auto task = static_cast<std::size_t>(mRunningTaskNum);
    return task < mPSimulateTasks.size() ? mPSimulateTasks[task].get() : nullptr;
}

bool PuzzleSimulator::HasNextTask() const {
    return static_cast<std::size_t>(mRunningTaskNum) + 1 < mPSimulateTasks.size();
}

void PuzzleSimulator::OnStartTaskRunnig() {
    PuzzleSimulateTask* task = GetRunningTask();
    if (!task) {
        engine::LogError("현재 실행 가능한 시뮬레이션 테스크가 존재하지 않습니다!");
        mState = SimulatorState::Idle;
        return;
    }
    task->OnStageStart();
    mState = SimulatorState::Running;
    TaskRunnigListener.Raise(*task);
    engine::LogInfo(engine::Format("{0}번 시뮬레이션 테스크가 실행 되었습니다!", mRunningTaskNum));
}

void PuzzleSimulator::RunStep(engine::FrameStep) {
    PuzzleSimulateTask* task = mState == SimulatorState::Running ? GetRunningTask() : nullptr;
    if (task) task->Run();
}

void PuzzleSimulator::OnTerminateTask(PuzzleSimulateTask&) {
    if (mState != SimulatorState::Running) return;
    if (HasNextTask()) {
        mState = SimulatorState::Idle;
        return OnNextTaskRunnig();
    }
    mState = SimulatorState::Terminated;
    TaskTerminatedListener.Raise();
    engine::LogInfo("등록된 시뮬레이션 테스크의 실행이 모든 종료 되었습니다!");
}

void PuzzleSimulator::OnNextTaskRunnig() {
    if (!HasNextTask()) return;
    ++mRunningTaskNum;
    OnStartTaskRunnig();
}

// --- Files

std::string PuzzleSimulator::FilePath(std::string_view kind) const {
    return engine::Format("{0}/Editor/Resources/Simulator/{1}_{2}.json",
                          engine::Files::Get().GetFolders().application, Object().InstanceId(), kind);
}

bool PuzzleSimulator::OnSerialize() {
    SimulateTasks tasks{std::move(mPSimulateTasks)};
    const engine::FileStatus saved = FileUtils::SaveJsonFile(FilePath("task"), tasks);
    mPSimulateTasks = std::move(tasks.mPSimulateTasks);
    return FileUtils::SaveJsonFile(FilePath("conf"), CurrentConfig) && saved;
}

void PuzzleSimulator::OnDeserialize() {
    SimulateTasks tasks;
    if (ReadFile(FilePath("task"), tasks)) mPSimulateTasks = std::move(tasks.mPSimulateTasks);
    ReadFile(FilePath("conf"), CurrentConfig);
}

}  // namespace game
