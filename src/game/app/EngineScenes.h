#pragma once

namespace game {

// What the engine loads for the game's scenes. Windows need none of it: they have a root of their own.
namespace EngineScenes {

void Register();   // "LoginScene", "LobbyScene", "StageScene"
void MakeTown();   // the street that the lobby lies over, and its camera
void MakeStage();  // street, boards and the camera that draws them

}  // namespace EngineScenes
}  // namespace game
