#include "game/services/analytics/LogManager.h"

#include <string>

#include "game/foundation/KeepLatest.h"
#include "game/foundation/LocalPrefs.h"
#include "game/services/ServiceHost.h"
#include "game/services/analytics/AnalyticsService.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

constexpr std::string_view kNewUser = "PREFS_NEW_USER";

}  // namespace

void LogManager::Initialize() {
    mValue.Initialize();
    mSender.Initialize();
}

bool LogManager::IsSendLog() {
    return ServiceHost::Get().IsProductionEnv();
}

void LogManager::Send(std::string_view eventName, const LogParameters& parameters) {
    const bool isSent = IsSendLog() && AnalyticsService::Exists();
    KeepLatest(Instance().mLatestEvents, {std::string(eventName), parameters, isSent});
    if (isSent) Instance().mSender.Send(eventName, parameters);
}

void LogManager::SendOnce(std::string_view eventName, const LogParameters& parameters) {
    if (!LocalPrefs::GetBoolFromKey(kNewUser, false) || LocalPrefs::GetBoolFromKey(eventName, false)) return;
    Send(eventName, parameters);
    LocalPrefs::SetBoolFromKey(eventName, true);
}

void LogManager::EventGoodsLogSend(int itemId, int quantity, std::string_view parmName) {
    const bool isHeart = itemId == Goods::kHeart;
    const bool isGold = itemId == Goods::kGold;
    if (quantity <= 0 || (!isHeart && !isGold)) return;
    Send(isHeart ? "HeartGet" : "GoldGet", {{std::string(parmName), quantity}});
}

void LogManager::RewardItemLogSend(int itemId, int quantity, std::string_view parmName) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    if (item && item->invenType == static_cast<int>(ItemType::GOODS)) {
        EventGoodsLogSend(itemId, quantity, parmName);
    }
}

}  // namespace game
