#include "game/online/AdServiceStandIn.h"

#include <thread>
#include <utility>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "game/content/ResourcesManager.h"
#include "game/windows/UIRootDontDestory.h"

namespace game {
namespace {

const engine::DescribedClasses<AdServiceStandIn> kClass;

constexpr float kInitialisation = 0.5f, kLoading = 1, kLate = 45;  // seconds
constexpr float kRewardedFilm = 8, kInterstitialFilm = 3;

}  // namespace

void AdServiceStandIn::Forget(Listener& listener) {
    if (mListener == &listener) mListener = nullptr;
}

void AdServiceStandIn::Initialize(std::string_view /*unit*/, std::vector<Network> /*networks*/,
                                  Listener& listener) {
    mListener = &listener;
    RealTimeDelayAction(kInitialisation, [this] {
        mIsInitialized = true;
        if (mListener) std::thread([this] { mListener->OnAdsInitialized(); }).join();
    });
}

void AdServiceStandIn::Say(AdFormat format, const std::string& unit, AdEvent event,
                           const std::string& message) {
    if (mListener) std::thread([&] { mListener->OnAdEvent(format, unit, event, message); }).join();
}

bool AdServiceStandIn::TakeBehaviour(AdBehaviour wanted) {
    if (mBehaviour != wanted || mCount == 0) return false;
    --mCount;
    return true;
}

// --- Loading

void AdServiceStandIn::Request(AdFormat format, std::string_view unit) {
    const std::string place(unit);
    if (TakeBehaviour(AdBehaviour::NotFound)) {
        return RealTimeDelayAction(
            kLoading, [this, format, place] { Say(format, place, AdEvent::Failed, "No ads found."); });
    }
    const float seconds = TakeBehaviour(AdBehaviour::LoadsLate) ? kLate : kLoading;
    RealTimeDelayAction(seconds, [this, format, place] {
        mReady.insert(place);
        if (format == AdFormat::Banner) Show(format, place);
        Say(format, place, AdEvent::Loaded);
    });
}

// An advertisement on the screen stays there until the player has closed it.
void AdServiceStandIn::Destroy(AdFormat format, std::string_view unit) {
    if (format == AdFormat::Banner) HideBanner(unit);
    mReady.erase(std::string(unit));
}

// --- Showing

void AdServiceStandIn::Show(AdFormat format, std::string_view unit) {
    const std::string place(unit);
    if (format == AdFormat::Banner) {
        engine::SceneObject* root = UIRootDontDestory::GetTransform();
        const auto banner = ResourcesManager::LoadBundle<engine::Template>("ui/parts/ad-banner.prefab", true);
        if (!mBanner && root && banner) mBanner = &banner->Create(root);
        if (mBanner) mBanner->SetActive(true);
        return;
    }
    mReady.erase(place);
    if (TakeBehaviour(AdBehaviour::NeverShown)) return;
    if (TakeBehaviour(AdBehaviour::FailsToPlay)) return Say(format, place, AdEvent::PlayFailed);
    if (TakeBehaviour(AdBehaviour::ShownLate)) {
        return RealTimeDelayAction(kLate, [this, format, place] { Play(format, place); });
    }
    Play(format, place);
}

void AdServiceStandIn::Play(AdFormat format, const std::string& unit) {
    const int times = TakeBehaviour(AdBehaviour::Mute) ? 0 : TakeBehaviour(AdBehaviour::Twice) ? 2 : 1;
    const auto say = [this, format, unit, times](AdEvent event) {
        for (int i = 0; i < times; ++i) Say(format, unit, event);
    };
    const bool pays = format == AdFormat::Rewarded;
    if (mFilm) mFilm->OnClose();
    mFilm = AdFilm::Open(
        pays ? kRewardedFilm : kInterstitialFilm,
        [say, pays] {
            if (pays) say(AdEvent::Rewarded);
        },
        [say] { say(AdEvent::Closed); });
    Say(format, unit, mFilm ? AdEvent::Shown : AdEvent::PlayFailed);
}

void AdServiceStandIn::HideBanner(std::string_view /*unit*/) {
    if (mBanner) mBanner->SetActive(false);
}

}  // namespace game
