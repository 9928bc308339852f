#include "game/ui/stage/UIMissionAlarmPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/board/level/LevelGoals.h"
#include "game/stage/StageWindows.h"
#include "game/tables/BlockTables.h"
#include "game/ui/framework/UIUtils.h"
#include "game/ui/stage/GoalSlots.h"

namespace game {
namespace {

const engine::DescribedClasses<UIMissionAlarmPopup> kClass;

constexpr float kGoalSeconds = 1.5f, kBossSeconds = 2;

}  // namespace

void UIMissionAlarmPopup::SetInfo(Info data) {
    UIBasePopup::SetInfo(data);
    const auto* mission = As<UIMissionAlarmData>(data);
    if (!mission) return Close();
    const bool hasBoss = mission->mBossStage == 1;
    if (mBaseGroup) mBaseGroup->SetActive(mission->mBossStage == 0);
    if (mBossGroup) mBossGroup->SetActive(hasBoss);
    if (hasBoss) {
        ShowBoss(mission->mGoals);
    } else if (mMissionGroup) {
        FillGoalSlots(*mMissionGroup, mission->mGoals);
    }
    CancelInvoke<&UIMissionAlarmPopup::ClosePopup>();
    Invoke<&UIMissionAlarmPopup::ClosePopup>(hasBoss ? kBossSeconds : kGoalSeconds);
}

void UIMissionAlarmPopup::ShowBoss(std::span<CollectBlockGoal* const> goals) {
    if (mBossObject) mBossObject->Destroy();
    for (const CollectBlockGoal* goal : goals) {
        if (!dynamic_cast<const CollectObstacleBlockGoal*>(goal)) continue;
        const Row<BlockData> row = GameTableManager::GetBlockData(goal->collect);
        if (!row || row->sub != BlockSubType::Generator) continue;
        mBossObject = UIUtils::GetAlramBossCharacter(row->index);
        if (mBossObject && mBossParent) mBossObject->SetParent(&*mBossParent);
        return;
    }
}

}  // namespace game
