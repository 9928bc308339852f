#pragma once

#include <cstdint>

#include "engine/core/Function.h"
#include "game/flow/IMessage.h"
#include "game/net/records/RewardItem.h"

namespace game {

// False for each of them: there is nothing to take, or too little to pay with, and nothing has changed.

// A ticket is exchanged for an avatar, which was drawn already.
struct AvatarGachaMsg : IMessage {
    std::int32_t useItemIndex = 0;
    std::int32_t gachaItemIndex = 0;
};

// --- The collection book. Nobody is called back after a refusal.
struct GoodsPieceOpenMsg : IMessage {  // any closed piece of its picture
    std::int16_t goodsIndex = 0;
    engine::Function<void(bool isLast, std::int32_t piece)> successCallbak;
};
struct GoodsCollectRewardMsg : IMessage {  // for a complete group
    std::int32_t groupIndex = 0;
    engine::Function<void(std::int32_t groupIndex, const RewardItem&)> successCallbak;
};

// --- For the days on which the player came
struct AttendRewardMsg : IMessage {  // the one that follows
    std::int16_t index = 0;          // the last one that he got; 0: none
};
struct BattlePassRewardMsg : IMessage {
    std::int16_t index = 0;
    bool isFree = false;
};

}  // namespace game
