#include "game/windows/console/StageSceneConsole.h"

#include <string_view>

#include "game/foundation/StringExtensions.h"
#include "game/windows/console/ConsoleManager.h"

namespace game::StageSceneConsole {
namespace {

constexpr std::string_view MOVETURN_COUNT_STATE = "턴카운트상태";
constexpr engine::Color kGreen{0, 1, 0, 1};

}  // namespace

void RegisterCommands() {
    ConsoleManager::Instance()->Initialize();
    ConsoleManager::Instance()->Commands().Add(std::string(MOVETURN_COUNT_STATE),
                                               "이동 턴 카운트 상태를 제어한다.",
                                               "1:활성 상태, 0:비활성 상태", &MoveTurnCount);
}

void UnRegisterCommands() {
    ConsoleManager::Instance()->Commands().Remove(MOVETURN_COUNT_STATE);
}

std::string MoveTurnCount(const engine::Console::Words& words) {
    if (words.empty()) return ConsoleManager::Instance()->Commands().Help(MOVETURN_COUNT_STATE);
    return ToColorTag(ToInt(words.front()) != 0 ? "이동 턴 카운트 상태를 활성시킵니다."
                                                : "이동 턴 카운트 상태를 비활성시킵니다.",
                      kGreen);
}

}  // namespace game::StageSceneConsole
