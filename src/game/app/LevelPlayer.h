#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "game/tables/StageTables.h"

namespace game {

class PlainStage;

// Loads what came with the game, then plays one level after the other until the player leaves.
class LevelPlayer final : public engine::Component {
  public:
    int level = 1;  // as the stages of the main way are numbered
    DESCRIBE(LevelPlayer, engine::Component, level)

    bool HasStarted() const { return mHasStarted; }

  protected:
    void OnFirstFrame() override { StartRoutine(Play()); }

  private:
    engine::Routine Play();
    engine::Routine Load();
    static void LoadBundles();
    void ShowStreet();
    PlainStage* StartStage();
    engine::Routine ShowEnd(int stars);

    bool mHasStarted = false;
};

}  // namespace game
