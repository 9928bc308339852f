#include "game/ui/events/UIScrollItem_EventTreasure.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItem_EventTreasure> kClass;

}  // namespace

void UIScrollItem_EventTreasure::SetInfo(const EventTreasureTable& table, std::int64_t count,
                                         RewardStage stage) {
    constexpr const char* kStates[] = {"Filling", "Full", "Opened"};
    const std::int64_t shown = std::min<std::int64_t>(count, table.require);
    if (const auto block = GameTableManager::GetNullableData<BlockData>(table.index)) {
        mBlock->SetSprite(block->icon);
    }
    mCountLabel->text = engine::Format("{0}/{1}", shown, table.require);
    mProgress->SetValue(table.require > 0 ? static_cast<float>(shown) / static_cast<float>(table.require)
                                          : 1);
    mOpenButton->argument = table.index;
    mAni->Play(kStates[static_cast<int>(stage)], 1);
}

}  // namespace game
