#pragma once

// Commands of the developers' console: what the stand-ins of outside services do next, and what they were
// told.
namespace game::ServicesConsole {

void RegisterCommands();

}  // namespace game::ServicesConsole
