#include "game/ui/stage/GoalSlot.h"

#include <algorithm>
#include <string>

#include "engine/core/SceneObject.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"
#include "game/board/level/LevelGoals.h"
#include "game/content/ResourcesManager.h"
#include "game/tables/BlockTables.h"

namespace game {

void GoalSlot::Fill(Goal* goal) {
    mGoal.Fill(goal);
    if (const auto* collect = dynamic_cast<const CollectBlockGoal*>(goal); collect && mIcon) {
        const Row<BlockData> row = GameTableManager::GetNullableData<BlockData>(collect->collect);
        if (row) mIcon->sprite = engine::SpriteSource::Get().FindSprite(row->icon);
    }
    Show();
}

void GoalSlot::UpdateGoal(const GameState& state) {
    mGoal.UpdateGoal(state);
    Show();
}

void GoalSlot::SetCollectAmount(int collectCount) {
    mGoal.SetCollectAmount(collectCount);
    Show();
}

void GoalSlot::Show() {
    if (mCount) {
        mCount->text = std::to_string(std::max(0, mGoal.CollectAmount() - mGoal.CurrentAmount()));
        mCount->SetEnabled(!mGoal.IsCompleted);
    }
    if (mTick) mTick->SetActive(mGoal.IsCompleted);
}

engine::Vector3 GoalSlot::GetGoalPosition() const {
    return mIcon ? mIcon->Object().Position() : Object().Position();
}

void GoalSlot::Pulse() {
    mPulse.Kill(true);
    mPulse = engine::Tween::Scale(Object(), {1.15f, 1.15f, 1}, 0.08f).SetPingPong().Start();
}

}  // namespace game
