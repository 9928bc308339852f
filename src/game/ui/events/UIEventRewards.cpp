#include "game/ui/events/UIEventRewards.h"

#include "engine/core/DescribeClasses.h"
#include "game/tables/ItemTables.h"
#include "game/windows/ShowCopies.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventRewardsCard, UIEventRewards> kClasses;

}  // namespace

void UIEventRewards::SetInfo(const std::vector<Reward>& rewards) {
    ShowCopies(mCards, rewards.size());
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        mCards[i]->mItem->SetInfo(rewards[i].itemId, rewards[i].count);
        mCards[i]->mCheckMark->SetActive(rewards[i].isTaken);
    }
}

void UIEventRewards::SetGachaGroup(int group) {
    std::vector<Reward> rewards;
    if (const auto* rows = GameTableManager::GetGachaGroup(group)) {
        for (const Row<GachaTable>& row : *rows) rewards.push_back({row->itemId, row->count});
    }
    SetInfo(rewards);
}

}  // namespace game
