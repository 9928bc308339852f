#pragma once

#include "engine/core/Function.h"
#include "game/app/GameScene.h"

namespace game {

// Where stages are played. Another try and the next stage follow in the same scene.
class StageScene final : public GameScene {
  public:
    DESCRIBE(StageScene, GameScene)

    StageScene() : GameScene(GameSceneType::StageScene) {}

    // Where the way leads when the stage is left, and what happens on it. Usually to the lobby.
    GameSceneType TargetSceneOnExitGame = GameSceneType::None;
    engine::Callback CallbackOnExit;

    static void Cover();  // with a picture, until the stage stands

    engine::Routine EnterScene(Data stageData) override;
    engine::Routine ExitScene() override;
    engine::Routine LoadSceneBegin() override;
    engine::Routine LoadSceneComplete() override;
    const RowList<iUIPrefab>* GetPreloadTables() override;
    void ExitGame() override;
    bool OnMessage(const IMessage& message) override;

  private:
    void Leave();

    bool mIsLeaving = false;
};

}  // namespace game
