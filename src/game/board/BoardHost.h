#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Math.h"
#include "game/media/VibrationManager.h"

namespace engine {
class SceneObject;
}

namespace game {

struct LevelCache;

// The face that the stage's character makes.
enum class ExpressionAni { IDLE = 0, BAD = 3, SUGGEST = 9 };

// What a board and its blocks tell or ask of the rooms around the stage: sound and haptics, the character's
// face, quests and records, tutorial, running events, the saved game. Where a room is missing, nothing
// happens. Sound, haptics and effects are there as soon as the game has made their managers.
class BoardHost {
  public:
    virtual ~BoardHost() = default;

    static BoardHost& Get();
    static void Set(BoardHost* host);  // must outlive its use; none: nobody listens

    // --- Sound, haptics, faces
    virtual void PlaySound(int soundId);
    virtual void Haptic(HapticTypes type, float delay);
    virtual void SendExpression(ExpressionAni /*expression*/) {}
    virtual void OnHandleInputTouch() {}  // the player touched a block, dragged one
    virtual void OnHandleInputDrag() {}
    virtual void SendStageScore(int /*score*/, engine::Vector3 /*position*/, std::string_view /*color*/) {}
    virtual engine::SceneObject* CreateSkillEffectPrefab(int index, engine::Vector3 position);

    virtual void SetActiveUICamera(bool /*active*/) {}

    // --- Quests and records
    virtual void AddThreeMatchCount(int /*count*/) {}
    virtual void AddPerformedBomb() {}  // by a simulated game
    virtual void AddBlockData(int /*blockID*/) {}
    virtual void AddWaffleCount() {}
    virtual void AddFloristCount() {}

    // --- Effects, by their row
    virtual void AddEffectPool(engine::SceneObject& parent, int poolCount, int effectIndex);
    virtual engine::SceneObject* GetEffect(int effectIndex, engine::SceneObject& parent);
    virtual void ResetEffectPools();

    // --- The player
    virtual int GetConsDefeats() { return 0; }
    virtual bool IsInitialTutorialComplete() { return false; }
    // The row of the marks that a running event puts on blocks; 0: none.
    virtual int GetFloristCollectId() { return 0; }
    virtual int GetWaffleCollectId() { return 0; }

    // --- The board of an interrupted stage that is being resumed, or nothing
    virtual const LevelCache* GetSavedLevel() { return nullptr; }
};

}  // namespace game
