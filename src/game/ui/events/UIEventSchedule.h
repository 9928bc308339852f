#pragma once

#include "engine/widgets/Label.h"
#include "game/player/LimitedEvent.h"

namespace game {

// Shows a button of the town only while its event runs.
class UIEventSchedule : public engine::Component {
  public:
    LimitedEvent mType = LimitedEvent::NONE;
    engine::Ref<engine::SceneObject> mObject;  // the button: another object than this one
    DESCRIBE(UIEventSchedule, engine::Component, mType, mObject)

    virtual void Refresh();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

  private:
    std::int64_t mEndTime = 0;  // 0: it doesn't run
};

// That of more gold in stages says how much.
class UIEventScheduleGold final : public UIEventSchedule {
  public:
    engine::Ref<engine::Label> mEventParm;
    DESCRIBE(UIEventScheduleGold, UIEventSchedule, mEventParm)

    void Refresh() override;
};

}  // namespace game
