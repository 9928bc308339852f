#pragma once

namespace game {

enum class GameSceneType { None, StartScene, LoginScene, PatchScene, LobbyScene, StageScene };

}  // namespace game
