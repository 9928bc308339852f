#pragma once

#include <vector>

#include "engine/motion/Animator.h"
#include "game/ui/events/UIEventGauge.h"
#include "game/ui/events/UIEventWaffle_BlockReward.h"
#include "game/windows/UIEventBasePopup.h"

namespace game {

// The bear's waffle stall: waffles from stages pay for draws, and each draw fills the gauge.
class UIEventWafflePopup final : public UIEventBasePopup {
  public:
    engine::Ref<engine::Label> mDestoryCount;  // waffles held
    std::vector<engine::Ref<UIEventWaffle_BlockReward>> mBlockCollectMission;
    engine::Ref<UIEventGauge> mGauge;
    engine::Ref<engine::Animator> mKitchenAni;
    DESCRIBE(UIEventWafflePopup, UIEventBasePopup, mDestoryCount, mBlockCollectMission, mGauge, mKitchenAni)
    DESCRIBE_METHODS(OnClickGachaReward, OnClickReward)

    UIEventWafflePopup() : UIEventBasePopup(LimitedEvent::WAFFLE) {}

    void OnClickGachaReward(int index);  // the draw's key
    void OnClickReward(int place);       // on the gauge

  protected:
    void SetUI(const EventApiData& eventData) override;

  private:
    engine::Routine ShowGachRewardAni(int itemId, int count);
};

}  // namespace game
