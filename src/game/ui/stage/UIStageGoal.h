#pragma once

#include <string>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/Table.h"

namespace game {

struct GoalCondition {
    std::string mIconName;
    int mCount = 0;
};

// A goal that is only shown, before a stage begins: what to collect, and how many.
class UIStageGoal final : public engine::Component {
  public:
    engine::Ref<engine::SpriteWidget> mIcon;
    engine::Ref<engine::Label> mCount;
    engine::Ref<engine::Table> mLabelTabel;
    DESCRIBE(UIStageGoal, engine::Component, mIcon, mCount, mLabelTabel)

    void SetInfo(const GoalCondition& condition);
};

}  // namespace game
