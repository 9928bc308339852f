#pragma once

#include "game/app/GameScene.h"

namespace game {

// The town between two stages.
class LobbyScene final : public GameScene {
  public:
    DESCRIBE(LobbyScene, GameScene)

    LobbyScene() : GameScene(GameSceneType::LobbyScene) {}

    bool IsLoadBGComplete = false;

    engine::Routine EnterScene(Data stageData) override;
    engine::Routine ExitScene() override;
    engine::Routine LoadSceneBegin() override;
    engine::Routine LoadSceneComplete() override;
    const RowList<iUIPrefab>* GetPreloadTables() override;
    bool OnMessage(const IMessage& message) override;

    void LobbyUIShow();
    static void DirectStageStart();  // the next stage, without being asked

  private:
    void OnBackgroundLoaded();
    static bool ShowCrashStageContinePopup();  // false: no stage was interrupted
    static void ChangeStageScneneCallback();
    static void ChangeLoginScneneCallback();
};

}  // namespace game
