#pragma once

#include "engine/core/Enum.h"

namespace game {

ENUM(GameSceneType, None, StartScene, LoginScene, PatchScene, LobbyScene, StageScene)

}  // namespace game
