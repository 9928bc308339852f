#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "game/board/elements/ProliferationBlock.h"
#include "game/board/play/TileCollector.h"
#include "game/board/play/TileSpawner.h"

namespace game {

struct DestroyAllProliferationGoal;

// Lets the blocks of its kind spread every few moves, but never after a move that destroyed some of them. It
// knows how many are left, and tells the goal that wants them all gone.
class ProliferationSpawner final : public TileSpawner {
  public:
    using TileSpawner::TileSpawner;

    void Initialize(const Level& level, const LevelSpawner& spawner, int index) override;
    void Destroy() override;
    bool IsAvailable() const override;
    bool CreateTiles() override;
    bool IsProlifableCyclic(int turnCount) const { return turnCount >= mProlifableCyclicTurn; }

  private:
    void OnBoardPhaseStarted(int phaseNum);
    void OnLevelWasRearranged(bool isPerformMove);
    std::optional<ProliferationBlock::Neighbours> GetCollectProlifeBlocks();
    void CheckGoalComplete();
    void UpdateGoalComplete();
    void UpdateGoalScore(int count);

    int mSpawnTurnCount = 0;        // the stage's turn number when they last had their turn
    int mBeforeCollectedCount = 0;  // how many there were at that time
    int mCumulativeTurnCount = 0;   // moves since they last spread
    int mProlifableCyclicTurn = 1;
    std::optional<EqualBlockCollector> mProlifeBlockCollector;
    engine::Ref<DestroyAllProliferationGoal> mDestroyAllProlifeGoal;
    const ProliferationLevelSpawner* mLevelSpawner = nullptr;
};

}  // namespace game
