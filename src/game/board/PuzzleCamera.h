#pragma once

#include "engine/core/Component.h"
#include "engine/motion/Tween.h"
#include "engine/render/Camera.h"
#include "game/tables/BlockTables.h"

namespace game {

// The camera of the stage. It draws and picks everything there, so a shake moves the whole screen.
class PuzzleCamera : public engine::Component {
  public:
    DESCRIBE(PuzzleCamera, engine::Component)

    static PuzzleCamera* Instance();  // of the loaded stage scene, or none
    static const engine::Camera* ActiveCamera();

    static bool SetActiveCamera(bool active);
    static void OnStageStart();
    static void OnStageEnd();
    static void OnExitScene();
    static void OnClosedLevel() { KillCameraShake(); }

    // By the table of shakes; one at a time.
    static void DOCameraShake(int index);
    static void KillCameraShake();
    static bool IsShakePlaying();
    // What an exploding bomb does; it minds no other shake.
    static void DOBombExplosionShake(BlockSubType specialSubType, float delay);

  protected:
    void OnCreated() override;

  private:
    engine::Routine BombShakeRoutine(float strength, int vibrato, float delay);
};

}  // namespace game
