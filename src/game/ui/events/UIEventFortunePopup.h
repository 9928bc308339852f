#pragma once

#include <optional>
#include <vector>

#include "engine/motion/Animator.h"
#include "game/player/events/FortuneEvent.h"
#include "game/ui/events/UIScrollItemReward_EventFortune.h"
#include "game/windows/UIEventBasePopup.h"
#include "game/windows/widgets/UIListView.h"

namespace game {

// The panda's fortune cookies: an advertisement opens one, then a van brings the next, better one.
class UIEventFortunePopup final : public UIEventBasePopup {
  public:
    engine::Ref<UIListView> mListView;
    std::vector<engine::Ref<engine::SceneObject>> mStates;  // what can be done, by FortuneState
    engine::Ref<engine::Label> mLevelLabel, mCoolTimeLabel;
    engine::Ref<engine::Animator> mBreakAni;
    DESCRIBE(UIEventFortunePopup, UIEventBasePopup, mListView, mStates, mLevelLabel, mCoolTimeLabel,
             mBreakAni)
    DESCRIBE_METHODS(OnAdView)

    UIEventFortunePopup() : UIEventBasePopup(LimitedEvent::FORTUNE) {}

    void OnAdView();

  protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void SetUI(const EventApiData& eventData) override;

  private:
    void SetState(std::optional<FortuneState> state);
    void ShowCookie(const Row<GachaTable>& prize);
    engine::Routine ReceiveOpenEnd(Row<GachaTable> prize);

    RowList<EventFortuneTable> mTableList;
    std::optional<FortuneState> mState;  // as it is shown; none while a cookie breaks
};

}  // namespace game
