#pragma once

#include <cstdint>

#include "engine/widgets/Label.h"
#include "game/tables/StageTables.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

// What can be done in the lobby: play the next stage.
class UIWindowLobby final : public UIBaseWindow {
  public:
    engine::Ref<engine::SceneObject> mStartButton;
    engine::Ref<engine::Label> mStageLabel;  // on it
    DESCRIBE(UIWindowLobby, UIBaseWindow, mStartButton, mStageLabel)
    DESCRIBE_METHODS(BestStageGoing)

    // How the stage scene is entered, and how the login scene.
    void SetChangeSceneEvent(engine::Callback stageSceneCallback, engine::Callback loginSceneCallback);

    void SetInfo(Info data) override;
    void BestStageGoing() { OnBestStage(false); }
    void OnBestStage(bool isDirectStart);  // direct: without being asked

    bool OnKeyEscapeExcute() override;
    bool IsKeyEscapeExcute() const override { return true; }

  protected:
    void OnCreated() override;
    void OnUpdate() override;

  private:
    void Refresh();

    StageModeType mMode = StageModeType::Normal;
    int mBestStageIndex = 0;
    engine::Callback mChangeStageSceneCallback, mChangeLoginSceneCallback;
};

}  // namespace game
