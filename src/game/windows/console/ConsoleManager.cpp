#include "game/windows/console/ConsoleManager.h"

#include <utility>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "game/content/ResourcesManager.h"
#include "game/windows/UIRootDontDestory.h"
#include "game/windows/console/ConsoleController.h"
#include "game/windows/console/WindowDebugLog.h"

namespace game {
namespace {

const engine::DescribedClasses<ConsoleManager> kClass;

using Words = engine::Console::Words;

std::string ToggleLog(const Words& /*words*/) {
    engine::SceneObject& console = ConsoleManager::Instance()->Object();
    if (auto* shown = console.GetComponentInChildren<WindowDebugLog>(true)) {
        shown->Object().Destroy();
        return "Gone";
    }
    const auto window = ResourcesManager::Load<engine::Template>("UI/Debug Log", false);
    if (!window) return "There is no template for it";
    window->Create(&console).SetLocalScale(engine::Vector3{1, 1, 1} * UIRootDontDestory::GetScale());
    return "Shown";
}

constexpr engine::Color kYellow{1, 0xEB / 255.0f, 0x04 / 255.0f, 1};

}  // namespace

void ConsoleManager::Initialize() {
    if (mConsoleWindow) return;
    const auto prefab = ResourcesManager::Load<engine::Template>("UI/Console Root", false);
    if (!prefab) return;
    mConsoleWindow = &prefab->Create(&Object());
    mConsoleWindow->SetLocalScale(engine::Vector3{1, 1, 1} * UIRootDontDestory::GetScale());
    mCommands.Add("도움말", "등록된 코맨드 리스트 출력", "도움말 [코맨드]", [this](const Words& words) {
        return mCommands.Help(words.empty() ? std::string_view() : words.front());
    });
    mCommands.Add("콘솔정리", "콘솔창 텍스트 초기화", "콘솔정리", &ConsoleManager::CleanConsole);
    mCommands.Add("log", "What the code tells developers (WindowDebugLog); again: gone", "log", &ToggleLog);
}

ConsoleController* ConsoleManager::Controller() const {
    return mConsoleWindow ? mConsoleWindow->GetComponentInChildren<ConsoleController>(true) : nullptr;
}

void ConsoleManager::Run(std::string_view line) {
    mCommands.Run(line);
    if (ConsoleController* controller = Controller()) controller->ShowLines(mCommands.Lines());
}

void ConsoleManager::WriteLine(std::string text) {
    ConsoleController* controller = Controller();
    if (!controller) return;
    mCommands.WriteLine(std::move(text));
    controller->ShowLines(mCommands.Lines());
}

void ConsoleManager::Clean() {
    ConsoleController* controller = Controller();
    if (!controller) return;
    mCommands.Clear();
    controller->ShowLines({});
}

void ConsoleManager::Toggle() {
    if (ConsoleController* controller = Controller()) controller->Toggle();
}

bool ConsoleManager::HasCheat(CheatKey cheat) {
    return IsInstance() && Instance() && (Instance()->mConsoleCheat & static_cast<std::int32_t>(cheat)) != 0;
}

std::string ConsoleManager::CleanConsole(const Words& /*words*/) {
    if (IsInstance() && Instance()) Instance()->Clean();
    return ToColorTag("입력된 코맨드 키워드 정리", kYellow);
}

}  // namespace game
