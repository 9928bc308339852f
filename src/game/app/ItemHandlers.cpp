#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/app/GameSceneManager.h"
#include "game/flow/ItemMessages.h"
#include "game/flow/MessageHandlers.h"
#include "game/flow/StageMessages.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIRewardPopUpData.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/player/Logs.h"
#include "game/player/Purchases.h"
#include "game/player/QuestManager.h"
#include "game/player/Quests.h"
#include "game/player/Stages.h"
#include "game/player/events/CapsuleEvent.h"
#include "game/services/AdManager.h"
#include "game/services/TimeManager.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/ShopTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UIPurchaseChecks.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIWindowDialogCommon.h"

// What is bought, used and received outside of events.

namespace game {
namespace {

constexpr int kHeart = static_cast<int>(GoodsType::Heart);
constexpr int kAdvertisement = static_cast<int>(GoodsType::Advertisement);
constexpr int kCash = static_cast<int>(GoodsType::Cash);
constexpr int kGold = static_cast<int>(GoodsType::Gold);
constexpr int kStarPoint = 950702;
constexpr int kNothingToTake = 1200012;

void GoodsChanged() {
    UIEvent::Invoke<EventGoodsChange>();
}

// --- The shop

void AddShopLogData(const ShopTable& row) {
    ShopLogData log;
    log.date = TimeManager::Instance()->GetLogDate();
    log.productId = row.index;
    log.moneyType = row.moneyType;
    log.price = row.price;
    CachingManager::AddShopLogCache(log);
}

void Pay(const ShopTable& row, int quantity) {
    if (row.moneyType == kCash) return;  // the store has taken it
    if (row.moneyType == kAdvertisement) {
        return CachingManager::AddCommonItemLogCache(LogSubType::AD_REWARD, kAdvertisement, row.price,
                                                     row.itemIndex);
    }
    CachingManager::AddItem(row.moneyType, -row.price);
    CachingManager::AddCommonItemLogCache(LogSubType::SHOP_USE, row.moneyType, -row.price,
                                          row.moneyType == kGold ? row.itemIndex : 0);
    CachingManager::AddCommonItemLogCache(LogSubType::SHOP_GET, row.itemId, quantity, row.index);
}

// Where in the shop gold was spent; nothing for places that aren't watched.
std::string_view NameOfTab(int tab) {
    switch (static_cast<ShopTabTalbeType>(tab)) {
        case ShopTabTalbeType::Gold: return "Gold";
        case ShopTabTalbeType::Heart: return "Heart";
        case ShopTabTalbeType::Package: return "Package";
        case ShopTabTalbeType::AdRemove: return "AdRemove";
        default: return tab > 100 ? "BoosterItem" : "";
    }
}

void ShopUseItemLog(const ShopTable& row) {
    const std::string tab(NameOfTab(row.tab));
    if (row.moneyType != kGold || tab.empty()) return;
    LogManager::Send("GoldUse", {{tab, row.price}, {"ShopID", std::to_string(row.itemId)}});
}

void ShopGetItemLog(const ShopTable& row, int quantity) {
    if (UIUtils::GetItemType(row.itemId) != ItemType::GOODS) return;
    if (row.itemId != kHeart && row.itemId != kGold) return;
    LogManager::Send(row.itemId == kHeart ? "HeartGet" : "GoldGet",
                     {{"Shop", quantity}, {"ShopID", std::to_string(row.itemId)}});
}

bool OnShopBuyMessage(const ShopBuyMsg& message) {
    const Row<ShopTable> row = GameTableManager::GetNullableData<ShopTable>(message.shopTableIndex);
    if (!row) return false;
    const int quantity = row->itemCount + row->bonus;
    if (row->itemIndex == kHeart && !UIUtils::IsRecivedHeart(quantity)) return false;
    const bool isPaidHere = row->moneyType != kCash && row->moneyType != kAdvertisement;
    if (isPaidHere && !CachingManager::IsUseItem(row->moneyType, row->price)) return false;

    CachingManager::LimitCountAdd(row->index, TimeManager::Instance()->GetCurrentServerTimeLong(), false);
    AddShopLogData(*row);
    CachingManager::AddItem(row->itemId, quantity);
    Pay(*row, quantity);
    CachingManager::DirtyCaching();
    ShopUseItemLog(*row);
    ShopGetItemLog(*row, quantity);
    return true;
}

// --- Advertisements

void RewardForAd(AdApiType type, int itemId, int quantity) {
    AdManager::Get().Deduction(type);
    CachingManager::AddItem(itemId, quantity);
    CachingManager::AddCommonItemLogCache(LogSubType::AD_REWARD, itemId, quantity, itemId);
    CachingManager::DirtyCaching();
    RewardItem reward;
    reward.itemId = itemId;
    reward.quantity = quantity;
    ShowRewards({reward}, {});
    GoodsChanged();
}

void OnAdGoldDoneMessage(const AdGoldDoneMsg& message) {
    RewardForAd(AdApiType::STAGE_GOLD, kGold, message.gold);
}

void OnAdStageHeartMessage(const AdStageHeartMsg&) {
    RewardForAd(AdApiType::STAGE_HEART, kHeart, 1);
}

// --- Quests

std::vector<RewardItem> GetMissionReward(const std::vector<int>& quests) {
    std::vector<RewardItem> rewards;
    for (const int index : quests) {
        const Row<QuestTable> quest = GameTableManager::GetNullableData<QuestTable>(index);
        if (!quest || !CachingManager::CanQuestReward(index) ||
            !QuestManager::Instance().QuestChageReward(index)) {
            continue;
        }
        CachingManager::AddItem(quest->rewardId, quest->rewardcount);
        CachingManager::AddCommonItemLogCache(LogSubType::QUEST_REWARD, quest->rewardId, quest->rewardcount,
                                              index);
        RewardItem reward;
        reward.itemId = quest->rewardId;
        reward.quantity = quest->rewardcount;
        AddRewardItemItem(rewards, reward);
    }
    return rewards;
}

bool OnMissionRewardMessage(const MissionRewardMsg& message) {
    if (message.indexArray.empty()) return false;
    const std::vector<RewardItem> rewards = GetMissionReward(message.indexArray);
    if (rewards.empty()) {
        UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, kNothingToTake, {});
        return false;
    }
    CachingManager::DirtyCaching();
    ShowRewards(rewards, &GoodsChanged);
    for (const RewardItem& reward : rewards) {
        LogManager::RewardItemLogSend(reward.itemId, reward.quantity, "Quest");
    }
    CountQuestsForCapsules(static_cast<int>(message.indexArray.size()));
    return true;
}

// --- The boxes of the lobby, and the reward for friends

void OnStageClearGachaRewardMessage(const StageClearGachaRewardMsg& message) {
    CachingManager::SetClearGachaStage(message.stageIndex);
    CachingManager::AddItem(message.itemIndex, message.ItemCount);
    CachingManager::AddCommonItemLogCache(LogSubType::STAGE_CLEAR_GACHA, message.itemIndex,
                                          message.ItemCount);
    CachingManager::DirtyCaching();
}

void OnStageStarGachaRewardMessage(const StageStarGhacaRewardMsg& message) {
    const auto& settings = GameTableManager::ContentsConf();
    CachingManager::AddItem(message.itemIndex, message.ItemCount);
    CachingManager::AddItem(kStarPoint, settings ? -settings->starRewardCount : 0);
    CachingManager::AddCommonItemLogCache(LogSubType::STAR_GACHA, message.itemIndex, message.ItemCount);
    CachingManager::DirtyCaching();
}

void OnFriendSNSRewardMessage(const FriendSNSRewardMsg& message) {
    std::int64_t& taken = CachingManager::GameCache().userCache.user.snsFriendRwd;
    if (taken > 0) return;  // it is given once
    CachingManager::AddItem(message.rewardItemId, message.rewardItemCount);
    CachingManager::AddCommonItemLogCache(LogSubType::SNS_REWARD, message.rewardItemId,
                                          message.rewardItemCount);
    taken = TimeManager::Instance()->GetCurrentServerTimeLong();
    CachingManager::DirtyCaching();
    GoodsChanged();
}

// --- Items are used up

void UseUp(int itemId, int stageId) {
    CachingManager::AddItem(itemId, -1);
    CachingManager::AddCommonItemLogCache(LogSubType::GAME_USE, itemId, -1, stageId);
}

void OnUsingSkillItemMessage(const UsingSkillItemMsg& message) {
    if (GameSceneManager::IsInstance() &&
        GameSceneManager::Instance()->CurPlayState() == PlayStateType::End) {
        return;
    }
    UseUp(message.itemIndex, message.stageId);
    CachingManager::DirtyCaching();
    UIEvent::Invoke<UIWriteCacingEvent>();
}

void OnSkillItemUseMessage(const SkillItemUseMsg& message) {
    if (message.itemIndexList.empty()) return;
    for (const int item : message.itemIndexList) UseUp(item, message.stageId);
    CachingManager::DirtyCaching();
}

const MessageHandlers kHandlers{By<OnShopBuyMessage>(),
                                By<OnAdGoldDoneMessage>(),
                                By<OnAdStageHeartMessage>(),
                                By<OnMissionRewardMessage>(),
                                By<OnStageClearGachaRewardMessage>(),
                                By<OnStageStarGachaRewardMessage>(),
                                By<OnFriendSNSRewardMessage>(),
                                By<OnUsingSkillItemMessage>(),
                                By<OnSkillItemUseMessage>()};

}  // namespace
}  // namespace game
