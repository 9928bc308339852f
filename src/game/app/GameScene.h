#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"
#include "game/flow/GameSceneType.h"
#include "game/flow/SceneMessages.h"
#include "game/foundation/FsmState.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/StageTables.h"

namespace game {

// What a change of scene hands to the scene that is entered.
struct StageData {
    std::int16_t index = 1;
    StageModeType mode{};
    std::string sceneBgm;
    std::string sceneName;  // of the engine's scene that it loads; without one it keeps what is there
};

// One part of the program that fills the screen: start, login, patch, lobby, stage. Each is made once, lies
// on the scene manager's object, and is entered and left by it in steps that may last many frames.
class GameScene : public engine::Component, public FsmState {
  public:
    DESCRIBE(GameScene, engine::Component)

    using Data = std::shared_ptr<const game::StageData>;

    bool IsLoading = false;  // its messages wait, and it isn't updated
    bool IsGameOver = false;
    Data StageData;
    engine::Ref<engine::SceneObject> SceneRoot;
    PlayStateType PlayState = PlayStateType::Idle;
    const GameSceneType SceneType;

    bool Update() override;  // the back key is told to the windows

    virtual engine::Routine EnterScene(Data stageData);
    virtual engine::Routine ExitScene();
    virtual engine::Routine LoadSceneBegin();
    virtual engine::Routine LoadSceneComplete();
    // Windows that are made ahead, one a frame, while the scene runs already.
    virtual const RowList<iUIPrefab>* GetPreloadTables() { return nullptr; }
    virtual void RetryGame() {}
    virtual void ExitGame() {}
    virtual void PauseGame() {}
    // Asked first for every message; true: it is dealt with.
    virtual bool OnMessage(const IMessage& /*message*/) { return false; }

  protected:
    explicit GameScene(GameSceneType type) : SceneType(type) {}

    engine::Routine Preload();
    static engine::Routine UnloadUnusedAssets();
    static engine::Routine LoadScene(std::string sceneName);  // in place of all others
    engine::Routine LoadSceneOfData();                        // if the scene was entered with one

  private:
    static engine::Routine CorPreload(RowList<iUIPrefab> windows);
};

}  // namespace game
