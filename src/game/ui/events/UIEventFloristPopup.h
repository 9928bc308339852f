#pragma once

#include <vector>

#include "engine/motion/Animator.h"
#include "game/ui/events/UIScrollItemReward_EventFlorist.h"
#include "game/windows/UIEventBasePopup.h"
#include "game/windows/widgets/UIListView.h"

namespace game {

// The koala's flower shop: flowers from stages pay for its goods, and the bouquet grows with those kept.
class UIEventFloristPopup final : public UIEventBasePopup {
  public:
    engine::Ref<UIListView> mFloristScrollList;
    engine::Ref<engine::SpriteWidget> mFlower;
    engine::Ref<engine::Animator> mFlowerAni;
    engine::Ref<engine::SceneObject> mPaid;  // flowers on their way to what they buy
    engine::Ref<engine::Label> mFloristCount;
    DESCRIBE(UIEventFloristPopup, UIEventBasePopup, mFloristScrollList, mFlower, mFlowerAni, mPaid,
             mFloristCount)
    DESCRIBE_METHODS(OnReceiveItem)

    UIEventFloristPopup() : UIEventBasePopup(LimitedEvent::FLORIST) {}

    void OnReceiveItem(int index);  // the goods' key

    static int PictureOfFlowers(std::int64_t flowers);  // 0 to 3

  protected:
    void OnCreated() override;
    void SetUI(const EventApiData& eventData) override;

  private:
    void SetFlowerImage(std::int64_t flowers);
    engine::Routine PlayPurchase(int place);

    RowList<EventFloristTable> mFloristTable;
};

}  // namespace game
