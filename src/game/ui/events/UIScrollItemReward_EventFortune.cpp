#include "game/ui/events/UIScrollItemReward_EventFortune.h"

#include "engine/core/DescribeClasses.h"
#include "game/tables/ItemTables.h"
#include "game/windows/Show.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemReward_EventFortune> kClass;

}  // namespace

void UIScrollItemReward_EventFortune::SetInfo(const EventFortuneTable& table, int level, bool isNext) {
    ShowOnly(mBG, isNext ? 0 : 1);
    mLevel->text = std::to_string(level);
    const RowList<GachaTable> rewards = GameTableManager::GetGachaGroupAvailableItem(table.gachaType);
    for (std::size_t i = 0; i < mItems.size(); ++i) {
        mItems[i]->Object().SetActive(i < rewards.size());
        if (i < rewards.size()) mItems[i]->SetInfo(rewards[i]->itemId, rewards[i]->count);
    }
}

}  // namespace game
