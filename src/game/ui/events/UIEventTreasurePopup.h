#pragma once

#include <vector>

#include "game/net/records/RewardItem.h"
#include "game/ui/events/UIScrollItem_EventTreasure.h"
#include "game/ui/goods/UIStandardItem.h"
#include "game/windows/UIEventBasePopup.h"

namespace game {

// Treasure boxes: fruit of one kind fills each, and a full one can be opened once a day.
class UIEventTreasurePopup final : public UIEventBasePopup {
  public:
    std::vector<engine::Ref<UIScrollItem_EventTreasure>> mTreasureBoxes;
    engine::Ref<engine::Animator> mSquirrel;
    engine::Ref<engine::Label> mRewardRange;  // the least and the most that one may hold
    engine::Ref<engine::SceneObject> mRewardParent;
    DESCRIBE(UIEventTreasurePopup, UIEventBasePopup, mTreasureBoxes, mSquirrel, mRewardRange, mRewardParent)
    DESCRIBE_METHODS(StartGacha)

    UIEventTreasurePopup() : UIEventBasePopup(LimitedEvent::TREASURE) {}

    void StartGacha(int index);  // the box's key

  protected:
    void OnCreated() override;
    void SetUI(const EventApiData& eventData) override;

  private:
    void ShowWhatIsInside();
    engine::Routine PlayOpening(int index, RewardItem reward);

    RowList<EventTreasureTable> mTableList;
    engine::Ref<UIStandardItem> mStandardItem;
};

}  // namespace game
