#pragma once

#include "engine/widgets/Table.h"
#include "game/windows/UIBasePopup.h"

namespace game {

struct CollectBlockGoal;

// What there is to do in a stage, or whom to drive away. Play begins when it has closed by itself.
class UIMissionAlarmPopup final : public UIBasePopup {
  public:
    engine::Ref<engine::Table> mMissionGroup;
    engine::Ref<engine::SceneObject> mBaseGroup, mBossGroup;
    engine::Ref<engine::SceneObject> mBossParent;
    DESCRIBE(UIMissionAlarmPopup, UIBasePopup, mMissionGroup, mBaseGroup, mBossGroup, mBossParent)

    void SetInfo(Info data) override;
    bool OnKeyEscapeExcute() override { return true; }  // it is only to be seen

  private:
    void ShowBoss(std::span<CollectBlockGoal* const> goals);

    engine::Ref<engine::SceneObject> mBossObject;
};

}  // namespace game
