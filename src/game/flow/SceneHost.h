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
    // Another state may take the place of the player's: he is in the middle of nothing.
    virtual bool CanReplaceState() { return true; }
    virtual void GamePlayEnd() {}     // the stage is left
    virtual void SendLoginScene() {}  // signs the player out, so that he can sign in anew
    virtual void QuitGame() { engine::Runtime::Get().Quit(); }  // the player wants to

    // --- Avatars drawn in this run that the player hasn't looked at yet
    virtual bool IsContainNewAvatarList(int /*index*/) const { return false; }
    virtual void ClearNewAvatarList() {}
};

}  // namespace game
