#pragma once

#include "engine/widgets/Table.h"

namespace game {

// Makes its object fit into the area of another: smaller where it has to be, never larger, and moved inside.
class UIAdjustSize final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mObjTargetSize;
    engine::OptionalRef<engine::Table> mTable;  // arranged first
    DESCRIBE(UIAdjustSize, engine::Component, mObjTargetSize, mTable)
    DESCRIBE_METHODS(Refresh)

    void Refresh();
};

}  // namespace game
