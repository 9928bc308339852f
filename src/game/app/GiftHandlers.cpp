#include <cstdint>
#include <vector>

#include "engine/core/Random.h"
#include "engine/core/Runtime.h"
#include "game/app/GameSceneManager.h"
#include "game/flow/GiftMessages.h"
#include "game/flow/MessageHandlers.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIRewardPopUpData.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/Attendance.h"
#include "game/player/CachingManager.h"
#include "game/player/Collection.h"
#include "game/player/Goods.h"
#include "game/player/Items.h"
#include "game/player/Logs.h"
#include "game/services/TimeManager.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/CollectionTables.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"

// Messages about avatars, the collection book and daily rewards.

namespace game {
namespace {

using namespace Goods;

void GoodsChanged() {
    UIEvent::Invoke<EventGoodsChange>();
}

// --- Avatars

bool OnAvatarGachaMessage(const AvatarGachaMsg& message) {
    if (CachingManager::IsHaveItem(message.gachaItemIndex) || !CachingManager::Pay(message.useItemIndex, 1))
        return false;
    CachingManager::AddItem(message.gachaItemIndex, 1);
    CachingManager::AddCommonItemLogCache(LogSubType::SHOP_GACHA, message.useItemIndex, -1,
                                          message.gachaItemIndex);
    CachingManager::DirtyCaching();
    UIEvent::Invoke<UIWriteCacingEvent>();
    if (GameSceneManager::IsInstance())
        GameSceneManager::Instance()->AddNewAvatarList(message.gachaItemIndex);
    return true;
}

// --- The collection book

bool OnGoodsOpenPieceMessage(const GoodsPieceOpenMsg& message) {
    const auto goods = GameTableManager::GetNullableData<CollectGoodsTable>(message.goodsIndex);
    if (!goods || !GameTableManager::GetNullableData<CollectPieceTable>(goods->pieceType)) return false;
    const std::vector<std::uint8_t> closed = CachingManager::GetRemainPieceIndexList(goods->index);
    if (closed.empty() || !CachingManager::Pay(kGoodsPiece, goods->price)) return false;

    const int piece = GetRandomItem(closed, engine::Runtime::Get().random);
    CachingManager::SetGoodsPieceOpen(goods->group, piece);
    CachingManager::AddCommonItemLogCache(LogSubType::COLLECT, kGoodsPiece, -goods->price, goods->index);
    const bool isLast = CachingManager::IsComplete(goods->group);
    if (isLast) CachingManager::SetNextGoods(goods->group);
    CachingManager::DirtyCaching();

    if (message.successCallbak) message.successCallbak(isLast, piece);
    GoodsChanged();
    return true;
}

bool OnGoodsCollectReward(const GoodsCollectRewardMsg& message) {
    const int group = message.groupIndex;
    if (!CachingManager::IsGoodsGroupComplete(group) || CachingManager::IsGoodsGroupRewarded(group))
        return false;
    const auto& settings = GameTableManager::ContentsConf();
    if (!GameTableManager::GetNullableData<ItemTable>(settings->collectRewardId)) return false;

    RewardItem reward;
    reward.itemId = settings->collectRewardId;
    reward.quantity = settings->collectRewarCount;
    CachingManager::AddItem(reward.itemId, reward.quantity);
    CachingManager::AddGoodsGroupRewarded(group);
    CachingManager::AddCommonItemLogCache(LogSubType::COLLECT, reward.itemId, reward.quantity, group);
    CachingManager::DirtyCaching();

    reward.total = CachingManager::GetItemCount(reward.itemId);
    if (message.successCallbak) message.successCallbak(group, reward);
    GoodsChanged();
    return true;
}

// --- Daily rewards

bool OnAttendRewardMessage(const AttendRewardMsg& message) {
    if (CachingManager::GetLoginRewardLastAttend() >= TimeManager::Instance()->DayExpire()) return false;
    const auto last = GameTableManager::GetNullableData<AttendanceTable>(message.index);
    const auto next = GameTableManager::GetNullableData<AttendanceTable>(
        last ? last->next : GameTableManager::StartAttendaceIndex());
    if (!next) return false;

    CachingManager::SetLoginRewardIndex(next->index);
    CachingManager::SetLoginRewardLastAttend();
    CachingManager::AddItem(next->rewardId, next->rewardCount);
    CachingManager::AddCommonItemLogCache(LogSubType::ATTEND_REWARD, next->rewardId, next->rewardCount,
                                          next->day);
    CachingManager::DirtyCaching();
    UIEvent::Invoke<UIWriteCacingEvent>();
    return true;
}

bool OnBattlePassRewardMessage(const BattlePassRewardMsg& message) {
    const auto step = GameTableManager::GetNullableData<AttendancePresentTable>(message.index);
    if (!step || step->index > CachingManager::GetLastAttend() ||
        CachingManager::IsAttendReceive(step->index, message.isFree) ||
        !(message.isFree || CachingManager::HasBattlePass())) {
        return false;
    }

    RewardItem reward;
    reward.itemId = message.isFree ? step->rewardId : step->rewardId2;
    reward.quantity = static_cast<int>(message.isFree ? step->rewardCount : step->rewardCount2);
    if (message.isFree) {
        CachingManager::AddBattlePassFree(step->index);
    } else {
        CachingManager::AddBattlePassPaid(step->index);
    }
    CachingManager::AddItem(reward.itemId, reward.quantity);
    CachingManager::AddCommonItemLogCache(LogSubType::BATTLE_REWARD, reward.itemId, reward.quantity,
                                          step->index, message.isFree ? 1 : 2);
    CachingManager::DirtyCaching();
    ShowRewards({reward}, &GoodsChanged);
    return true;
}

const MessageHandlers kHandlers{By<OnAvatarGachaMessage>(), By<OnGoodsOpenPieceMessage>(),
                                By<OnGoodsCollectReward>(), By<OnAttendRewardMessage>(),
                                By<OnBattlePassRewardMessage>()};

}  // namespace
}  // namespace game
