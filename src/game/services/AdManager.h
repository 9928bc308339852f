#pragma once

#include <utility>

#include "engine/core/Function.h"
#include "game/foundation/Host.h"
#include "game/services/AdApiType.h"

namespace game {

// Advertisements, as windows ask for them. Without a service behind it there are none: nothing is offered and
// nothing is shown.
class AdManager : public Host<AdManager> {
  public:
    virtual ~AdManager() = default;

    // Of one kind, today. Who gives the reward counts the view.
    virtual int GetAdRecordRemainCount(AdApiType /*adType*/) { return 0; }
    virtual int GetUsedCount(AdApiType /*adType*/) { return 0; }
    virtual void Deduction(AdApiType /*adType*/) {}

    // `onReward` runs later, once, if the player has earned it; otherwise never.
    virtual void ShowRewardedAd(AdApiType /*adType*/, engine::Callback /*onReward*/) {}
    // Some rewards wait for the next stage: true takes one.
    virtual bool UsePlayReward(AdApiType /*adType*/) { return false; }
    virtual bool IsPlayingRewardedAd() { return false; }
    // The application was left for one: whoever comes back doesn't find the stage paused. Until it is reset.
    virtual bool IsApplicationPauseByAd() { return IsPlayingRewardedAd(); }
    virtual void ResetRewardedAdFlag() {}

    virtual void PreloadRewardedAds() {}

    // A stage has begun: one may be shown after it.
    virtual void SetInterstitialReserveFlag(bool /*reserve*/) {}
    // Shows one between two stages if it is due (true), and goes on with `next` in any case.
    virtual bool CheckShowInterstitial(bool /*isLobby*/, engine::Callback next) {
        if (next) next();
        return false;
    }
    virtual bool IsInterstitialOnScreen() { return false; }
    virtual void DestroyInterstitialAd() {}  // whatever waits for its end isn't called any more
};

}  // namespace game
