#include "game/ui/events/UIEventNightShift_BlockReward.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/tables/BlockTables.h"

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
    mProgress->SetValue(require > 0 ? static_cast<float>(shown) / static_cast<float>(require) : 0);
    mReward->SetInfo(NumberOf(quests.rewardId, place), NumberOf(quests.rewardCount, place));
    ShowStage(mStateButton, stage);
    mButton->argument = place;
}

}  // namespace game
