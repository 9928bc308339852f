#include "game/online/AttributionStandIn.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Digest.h"
#include "engine/core/Format.h"
#include "game/foundation/KeepLatest.h"
#include "game/services/SystemManager.h"

namespace game {
namespace {

const engine::DescribedClasses<AttributionStandIn> kClass;

}  // namespace

void AttributionStandIn::OnCreated() {
    AttributionService::Set(this);
    Tracking::Set(this);
}

void AttributionStandIn::Note(std::string what) {
    KeepLatest(mTold, std::move(what));
}

void AttributionStandIn::Start(const Setup& setup, engine::Function<void(bool)> onTracked) {
    mOnTracked = std::move(onTracked);
    Note(setup.isProduction ? "production" : "sandbox");
}

void AttributionStandIn::Track(std::string_view token, double price, std::string_view currency) {
    Note(currency.empty() ? std::string(token) : engine::Format("{0} {1} {2}", token, price, currency));
    if (mOnTracked) mOnTracked(true);
}

void AttributionStandIn::SetPushToken(std::string_view /*token*/) {
    Note("push token");
}
void AttributionStandIn::SetOfflineMode(bool enabled) {
    Note(enabled ? "offline" : "online");
}
void AttributionStandIn::OnPaused(bool paused) {
    Note(paused ? "paused" : "resumed");
}

void AttributionStandIn::RequestAdvertisingId(OnAnswer onAnswer) {
    onAnswer(isTrackingAllowed, engine::ToHex(engine::Md5("advertising " + SystemManager::DeviceID)));
}

}  // namespace game
