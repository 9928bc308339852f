#pragma once

#include <string>

#include "engine/core/Console.h"

// The console's commands in a stage, for developers.

namespace game::StageSceneConsole {

void RegisterCommands();  // makes the console, if need be
void UnRegisterCommands();

// Meant to switch the counting of moves on (1) or off (0). So far it only answers.
std::string MoveTurnCount(const engine::Console::Words& words);

}  // namespace game::StageSceneConsole
