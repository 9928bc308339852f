#include "game/player/AdRecords.h"

#include <algorithm>
#include <limits>

#include "game/flow/UIEvent.h"
#include "game/player/CachingManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/EventTables.h"

namespace game {

namespace AdRecords {

int GetComputeMaxCount(AdApiType adType) {
    constexpr int kLimitedByTheShop = 999, kUnlimited = 99999;
    const Row<ContentsConfiguration> contents = GameTableManager::ContentsConf();
    const Row<SystemConfiguration> system = GameTableManager::SystemConf();
    switch (adType) {
        case AdApiType::STAGE_CONTINUE: return contents->continueCommercial;
        case AdApiType::STAGE_BOOSTER: return contents->adBoostMainCnt;
        case AdApiType::STAGE_HEART: return contents->adGameHeartCount;
        case AdApiType::STAGE_GOLD:
            return system->clearADDailyCnt > 0 ? system->clearADDailyCnt : std::numeric_limits<int>::max();
        case AdApiType::EVENT_FORTUNE: return GameTableManager::GetTableCount<EventFortuneTable>();
        case AdApiType::EVENT_CAPSULE: return 6 - static_cast<int>(contents->eCapsuleRequire.size());
        case AdApiType::EVENT_MAGICPOT: return 3;
        case AdApiType::DAILY_QUEST: return 1;
        case AdApiType::SHOP_GOLD:
        case AdApiType::SHOP_HEART: return kLimitedByTheShop;
        case AdApiType::NONE:
        case AdApiType::STAGE_SCORE:
        case AdApiType::CNT: return 0;
        default: return kUnlimited;
    }
}

int GetUsedCount(AdApiType adType) {
    const AdrewardApiData* record = CachingManager::GetAdRewardCache(adType);
    return record ? record->count : 0;
}

void Deduction(AdApiType adType) {
    CachingManager::SetAdRewardCache(adType, GetUsedCount(adType) + 1);
    if (adType == AdApiType::STAGE_CONTINUE) UIEvent::Invoke<EventFreeContinueAdCount>();
    if (adType == AdApiType::SHOP_GOLD) UIEvent::Invoke<EventFreeGoldAdCount>();
}

bool IsFirstToday() {
    const auto& records = CachingManager::GameCache().adrewardCache.adrewards;
    return std::ranges::all_of(records, [](const auto& record) { return record.value.count == 0; });
}

}  // namespace AdRecords

// --- What is stored

namespace CachingManager {
namespace {

AdrewardChache& Adrewards() {
    return GameCache().adrewardCache;
}

}  // namespace

void AdRewardInfoExpireRefrsh() {
    const bool isExpired = RenewPeriod(Adrewards().expire, TimeManager::Instance()->DayExprieLong(),
                                       PastPeriodsOf("advertisements"));
    if (!isExpired) return;
    ExprieRefrsh();
    UIEvent::Invoke<EventFreeContinueAdCount>();
    UIEvent::Invoke<EventFreeGoldAdCount>();
}

void ExprieRefrsh() {
    Adrewards().expire = TimeManager::Instance()->DayExprieLong();
    Adrewards().adrewards.Clear();
}

AdrewardApiData* GetAdRewardCache(AdApiType adType) {
    return Adrewards().adrewards.Find(static_cast<int>(adType));
}

void SetAdRewardCache(AdApiType adType, int count) {
    if (count == 0) return;
    AdrewardApiData record = CreateAdrewardApiData(adType);
    record.count = static_cast<std::int16_t>(count);
    Adrewards().adrewards.Set(record.type, record);
}

AdrewardApiData CreateAdrewardApiData(AdApiType adType) {
    return {.type = static_cast<std::int16_t>(adType)};
}

void MissingAdApiTypeAdd() {
    for (const auto& [name, type] : engine::EnumOf<AdApiType>().members) {
        const auto adType = static_cast<AdApiType>(type);
        if (adType == AdApiType::NONE || adType == AdApiType::CNT) continue;
        Adrewards().adrewards.Add(static_cast<int>(type), CreateAdrewardApiData(adType));
    }
}

}  // namespace CachingManager
}  // namespace game
