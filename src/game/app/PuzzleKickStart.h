#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Component.h"
#include "game/app/GameAnswers.h"
#include "game/flow/IMessage.h"
#include "game/flow/SceneHost.h"
#include "game/tables/StageTables.h"

namespace game {

// Starts the game directly in a stage, without the scenes that lead there. It is played by a made-up player
// who has got that far, with an hour of endless hearts and some items; the player's own save isn't touched.
class PuzzleKickStart final : public engine::Component, public SceneHost, public MessageHost {
  public:
    StageModeType mode = StageModeType::Normal;
    std::int16_t stageId = 10001;
    std::int16_t levelId = 1;  // the first level of the stage, once it is built
    bool unlimited = false;
    bool useSkill = false;
    DESCRIBE(PuzzleKickStart, engine::Component, mode, stageId, levelId, unlimited, useSkill)

    ~PuzzleKickStart() override;

    static PuzzleKickStart* Instance();  // the one that is enabled, or nothing
    static bool IsInstance() { return Instance(); }
    static bool IsUnlimited() { return IsInstance() && Instance()->unlimited; }
    static bool IsUseSkill() { return IsInstance() && Instance()->useSkill; }

    bool HasStarted() const { return mHasStarted; }
    bool HasLeft() const { return mHasLeft; }  // the player wants to go on to the town

    GameSceneType GetCurSceneType() override { return GameSceneType::StageScene; }
    void GamePlayEnd() override;
    bool SendMessage(const IMessage& message) override;

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;
    void OnUpdate() override;

  private:
    engine::Routine Start();
    void BecomeAPlayerOfThatStage() const;

    std::optional<GameAnswers> mAnswers;
    bool mHasStarted = false;
    bool mHasLeft = false;
};

}  // namespace game
