#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/board/BoardHost.h"
#include "game/flow/IMessage.h"

namespace game {

// Loads what came with the game, then plays one level after the other until the player leaves.
class LevelPlayer final : public engine::Component, private MessageHost, private BoardHost {
  public:
    int level = 1;  // as the stages of the main way are numbered
    DESCRIBE(LevelPlayer, engine::Component, level)

    ~LevelPlayer() override;
    bool HasStarted() const { return mHasStarted; }

  protected:
    void OnFirstFrame() override { StartRoutine(Play()); }

  private:
    engine::Routine Play();
    engine::Routine Load();
    static void LoadBundles();
    void ShowStreet();

    bool SendMessage(const IMessage& message) override;
    void SetActiveUICamera(bool active) override;
    engine::Routine GoOn(int stars);  // after a stage; none: it was lost

    bool mHasStarted = false;
};

}  // namespace game
