#include "game/ui/stage/UIStageReady_StageInfo.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/board/play/GameState.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/stage/GoalElement.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageReady_StageInfo> kClass;

constexpr float kWidestGap = 110;

// The fewer there are, the further they stand apart.
void Spread(engine::Table& slots, const engine::Widget* well, std::size_t count) {
    slots.gap.x = 0;
    slots.Reposition();
    if (!well || count < 2) return;
    const float room = well->Size().x - slots.Box().width;
    slots.gap.x = std::clamp(room / static_cast<float>(count), 0.0f, kWidestGap);
    slots.Reposition();
}

}  // namespace

void UIStageReady_StageInfo::SetBlockData(std::vector<StageGoal> goals) {
    mGoalList = std::move(goals);
    SetGoalAndSpawners();
}

void UIStageReady_StageInfo::ShowRunningStage() {
    const PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    std::vector<StageGoal> missing;
    if (const PuzzleBoardScroller* boards = stage.CurrentScroller()) {
        for (CollectBlockGoal* goal : boards->GetPhaseTotalGoalList()) {
            GoalElement counted;
            counted.Fill(goal);
            counted.UpdateGoal(*stage.CurrentScore());
            const int left = counted.CollectAmount() - counted.CurrentAmount();
            missing.push_back({goal->collect, counted.IsCompleted ? 0 : std::max(1, left)});
        }
    }
    SetBlockData(std::move(missing));
}

void UIStageReady_StageInfo::SetGoalAndSpawners() {
    for (std::size_t i = 0; i < mGoalIconArray.size(); ++i) {
        engine::SpriteWidget* icon = mGoalIconArray[i].Get();
        if (!icon) continue;
        const Row<BlockData> block =
            i < mGoalList.size() ? GameTableManager::GetBlockData(mGoalList[i].mBlockId) : nullptr;
        icon->Object().Parent()->SetActive(static_cast<bool>(block));
        if (!block) continue;
        icon->SetSprite(block->icon);
        const int count = mGoalList[i].mCount;
        if (i < mCountArray.size() && mCountArray[i]) {
            mCountArray[i]->text = count > 0 ? std::to_string(count) : std::string();
        }
        if (i < mTickArray.size() && mTickArray[i]) mTickArray[i]->SetActive(count <= 0);
    }
    Spread(*mGoalIconGroup, Object().GetComponent<engine::Widget>(), mGoalList.size());
}

}  // namespace game
