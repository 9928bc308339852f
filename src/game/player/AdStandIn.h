#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Routine.h"
#include "game/services/AdManager.h"

namespace game {

ENUM(AdOutcome, Watched, Cancelled)

// In place of an advertisement service, while it lives: each advertisement is a second in which nothing
// happens, and `outcome` says how it ends. Views are counted in the player's save.
class AdStandIn final : public AdManager {
  public:
    AdStandIn() { AdManager::Set(this); }
    ~AdStandIn() override {
        mShowRoutine.Stop();
        AdManager::Set(nullptr);
    }

    AdOutcome outcome = AdOutcome::Watched;

    int GetAdRecordRemainCount(AdApiType adType) override;
    int GetUsedCount(AdApiType adType) override;
    void Deduction(AdApiType adType) override;
    void ShowRewardedAd(AdApiType adType, engine::Callback onReward) override;
    bool UsePlayReward(AdApiType adType) override;
    bool IsPlayingRewardedAd() override { return mShowRoutine.IsRunning(); }

  private:
    void GiveReward(AdApiType adType, const engine::Callback& onReward);

    bool mHasStageBooster = false;
    engine::RoutineHandle mShowRoutine;
};

}  // namespace game
