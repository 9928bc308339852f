#include "game/player/AdStandIn.h"

#include <limits>
#include <utility>

#include "game/flow/UIEvent.h"
#include "game/media/EffectManager.h"
#include "game/player/Attendance.h"
#include "game/player/CachingManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

constexpr float kSeconds = 1;
constexpr int kSoldByTheShop = 999;  // which has limits of its own

int GetComputeMaxCount(AdApiType adType) {
    const Row<ContentsConfiguration> contents = GameTableManager::ContentsConf();
    const Row<SystemConfiguration> system = GameTableManager::SystemConf();
    if (!contents || !system) return 0;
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
        case AdApiType::NONE:
        case AdApiType::STAGE_SCORE:
        case AdApiType::CNT: return 0;
        default: return kSoldByTheShop;
    }
}

}  // namespace

int AdStandIn::GetAdRecordRemainCount(AdApiType adType) {
    return GetComputeMaxCount(adType) - GetUsedCount(adType);
}

int AdStandIn::GetUsedCount(AdApiType adType) {
    const AdrewardApiData* record = CachingManager::GetAdRewardCache(adType);
    return record ? record->count : 0;
}

void AdStandIn::Deduction(AdApiType adType) {
    CachingManager::SetAdRewardCache(adType, GetUsedCount(adType) + 1);
    if (adType == AdApiType::STAGE_CONTINUE) UIEvent::Invoke<EventFreeContinueAdCount>();
    if (adType == AdApiType::SHOP_GOLD) UIEvent::Invoke<EventFreeGoldAdCount>();
}

void AdStandIn::ShowRewardedAd(AdApiType adType, engine::Callback onReward) {
    if (IsPlayingRewardedAd() || GetAdRecordRemainCount(adType) <= 0) return;
    mShowRoutine = EffectManager::Instance()->StartRoutine(
        CallAfter(engine::RealSeconds(kSeconds), [this, adType, onReward = std::move(onReward)] {
            mShowRoutine = {};  // the reward may bring the next one
            if (outcome == AdOutcome::Watched) GiveReward(adType, onReward);
        }));
}

void AdStandIn::GiveReward(AdApiType adType, const engine::Callback& onReward) {
    mHasStageBooster |= adType == AdApiType::STAGE_BOOSTER;
    if (onReward) onReward();
}

bool AdStandIn::UsePlayReward(AdApiType adType) {
    return adType == AdApiType::STAGE_BOOSTER && std::exchange(mHasStageBooster, false);
}

}  // namespace game
