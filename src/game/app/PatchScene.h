#pragma once

#include "game/app/GameScene.h"

namespace game {

// Opens the content that came with the app, and loads what the lobby and everything behind it needs.
class PatchScene final : public GameScene {
  public:
    DESCRIBE(PatchScene, GameScene)

    PatchScene() : GameScene(GameSceneType::PatchScene) {}

    static void LoadBundles();
    static void ChangeLobbyScene();  // also from there

    engine::Routine EnterScene(Data stageData) override;
    engine::Routine ExitScene() override;
    engine::Routine LoadSceneComplete() override;
};

}  // namespace game
