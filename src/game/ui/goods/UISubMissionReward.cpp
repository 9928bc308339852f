#include "game/ui/goods/UISubMissionReward.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/tables/ItemTables.h"
#include "game/windows/Show.h"

namespace game {
namespace {

const engine::DescribedClasses<UISubMissionReward> kClass;

}  // namespace

void UISubMissionReward::SetInfo(int itemid, int count, bool complete) {
    const bool isKnown = GameTableManager::GetNullableData<ItemTable>(itemid).Get();
    if (isKnown) UIUtils::ShowItem(mStandardItem, mItemParent.Get(), itemid);
    Show(mStandardItem, isKnown);
    mRewardCnt->text = isKnown ? engine::Format("x{0}", count) : std::string();
    for (const engine::Ref<engine::SceneObject>& mark : {mCheck, mStarIcon}) {
        Show(mark, complete);
    }
    if (mBalloon) mBalloon->color = complete ? mCompleteBallloon : engine::Color{1, 1, 1, 1};
}

}  // namespace game
