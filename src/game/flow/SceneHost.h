#pragma once

#include "engine/core/Runtime.h"
#include "game/flow/GameSceneType.h"
#include "game/foundation/Host.h"

namespace game {

// What rooms below the application ask of its scenes.
class SceneHost : public Host<SceneHost> {
  public:
    virtual ~SceneHost() = default;

    virtual GameSceneType GetCurSceneType() { return GameSceneType::None; }
    virtual void GamePlayEnd() {}  // the stage is left
    virtual void SendLoginScene() {}  // the player wants to sign in
    virtual void QuitGame() { engine::Runtime::Get().Quit(); }  // the player wants to
};

}  // namespace game
