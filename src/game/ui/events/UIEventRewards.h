#pragma once

#include <vector>

#include "game/ui/goods/UIItemCount.h"

namespace game {

// A card with one of the possible rewards.
class UIEventRewardsCard final : public engine::Component {
  public:
    engine::Ref<UIItemCount> mItem;
    engine::Ref<engine::SceneObject> mCheckMark;  // shown if the player has it already
    DESCRIBE(UIEventRewardsCard, engine::Component, mItem, mCheckMark)
};

// All that a machine, a safe or a pot may give.
class UIEventRewards final : public engine::Component {
  public:
    std::vector<engine::Ref<UIEventRewardsCard>> mCards;
    DESCRIBE(UIEventRewards, engine::Component, mCards)

    struct Reward {
        int itemId;
        std::int64_t count;
        bool isTaken = false;
    };
    void SetInfo(const std::vector<Reward>& rewards);
    void SetGachaGroup(int group);
};

}  // namespace game
