#pragma once

#include <vector>

#include "game/player/Quest.h"
#include "game/tables/EventTables.h"
#include "game/ui/events/UIBingoExplain.h"
#include "game/ui/events/UIBingoSignItem.h"
#include "game/ui/events/UIEventBingoPopup_Reward.h"
#include "game/windows/UIEventBasePopup.h"

namespace game {

// The bingo card: nine quests a day, and a prize for each full line.
class UIEventBingoPopup final : public UIEventBasePopup {
  public:
    std::vector<engine::Ref<UIBingoSignItem>> mQuestList;
    std::vector<engine::Ref<engine::SceneObject>> mQuestCompleteLine;  // in the order of the prizes
    std::vector<engine::Ref<UIEventBingoPopup_Reward>> mRewardItem;    // the last one is the whole card's
    engine::Ref<UIBingoExplain> mClickExplain;
    engine::Ref<engine::Animator> mRabbit;
    DESCRIBE(UIEventBingoPopup, UIEventBasePopup, mQuestList, mQuestCompleteLine, mRewardItem, mClickExplain,
             mRabbit)
    DESCRIBE_METHODS(OnClickQuestIndex, OnClickElsewhere, OnRewadClick, OnAllCompleteRewadClick)

    UIEventBingoPopup() : UIEventBasePopup(LimitedEvent::BINGO) {}

    void OnClickQuestIndex(int index);
    void OnClickElsewhere();
    void OnRewadClick(int index);
    void OnAllCompleteRewadClick();
    void OnClose() override;

  protected:
    void SetUI(const EventApiData& eventData) override;

  private:
    void ReceiveReward(int index);
    void Cheer(const EventApiData& eventData);
    engine::Routine HopAlong(std::vector<int> quests);

    RowList<EventBingoRewardTable> mRewardTable;  // of the card that is shown
};

}  // namespace game
