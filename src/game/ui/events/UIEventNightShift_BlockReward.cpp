#include "game/ui/events/UIEventNightShift_BlockReward.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/tables/BlockTables.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventNightShift_BlockReward> kClass;

int NumberOf(const std::vector<int>& list, int place) {
    return IsInOfRange(list, place) ? list[place] : 0;
}

}  // namespace

void UIEventNightShift_BlockReward::SetInfo(const EventNightShiftQuestTable& quests, int place,
                                            std::int64_t progress, RewardStage stage) {
    const int require = NumberOf(quests.require, place);
    const std::int64_t shown = std::min<std::int64_t>(progress, require);
    const auto block = GameTableManager::GetNullableData<BlockData>(NumberOf(quests.target, place));
    mBlockSprite->SetSprite(block ? block->icon : std::string());
    mCount->text = engine::Format("{0}/{1}", shown, require);
    mProgress->SetValue(UIUtils::ShareOf(shown, require));
    mReward->SetInfo(NumberOf(quests.rewardId, place), NumberOf(quests.rewardCount, place));
    ShowRewardStage(mStateButton, stage);
    mButton->argument = place;
}

}  // namespace game
