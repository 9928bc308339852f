#include "game/player/PlayerAnswers.h"

#include "game/net/GameAccountManager.h"
#include "game/player/Collection.h"
#include "game/player/Profile.h"
#include "game/player/Purchases.h"
#include "game/player/Stages.h"

namespace game {

PlayerAnswers::PlayerAnswers() {
    TableHost::Set(this);
    ServiceHost::Set(this);
}

int PlayerAnswers::GetStartStageIndex() {
    return CachingManager::kStartStageIndex;
}

int PlayerAnswers::GetBestStageNormal() {
    return CachingManager::GetBestStageNormal();
}

int PlayerAnswers::ConvertStageNum(int stageIndex) {
    return CachingManager::ConvertStageNum(stageIndex);
}

int PlayerAnswers::GetClearGachaStage() {
    return CachingManager::GetClearGachaStage();
}

std::optional<int> PlayerAnswers::GetPurchaseCount(int productId) {
    const auto purchase = CachingManager::GetCopyLimitInfo(productId);
    return purchase ? std::optional<int>(purchase->count) : std::nullopt;
}

int PlayerAnswers::GetGoodsIndex(int collectGroup) {
    return CachingManager::GetGoodsIndex(collectGroup);
}

bool PlayerAnswers::IsGoodsGroupBegun(int collectGroup) {
    return CachingManager::IsGoodsGroupBegun(collectGroup);
}

bool PlayerAnswers::IsGoodsGroupComplete(int collectGroup) {
    return CachingManager::IsGoodsGroupComplete(collectGroup);
}

bool PlayerAnswers::IsLoggedIn() {
    return GameAccountManager::Instance().IsLoggedIn();
}

PlayerTimeZone PlayerAnswers::GetTimeZone() {
    return {CachingManager::GetTimeZone(), CachingManager::GetTimeGap(),
            CachingManager::GetTimeZoneChangeTime()};
}

// Saved with the next change: on a new device nothing is written before the player has done something.
void PlayerAnswers::SetTimeZone(const PlayerTimeZone& zone) {
    CachingManager::SetTimeZoneInfo(zone.id, zone.gap, zone.changeTime);
}

}  // namespace game
