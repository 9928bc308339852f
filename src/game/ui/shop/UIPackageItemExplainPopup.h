#pragma once

#include "engine/widgets/Label.h"
#include "game/windows/UIBasePopup.h"
#include "game/windows/widgets/UIListView.h"

namespace game {

// Lists all that a package holds.
class UIPackageItemExplainPopup final : public UIBasePopup {
  public:
    engine::Ref<UIListView> mRewardScroll;
    engine::Ref<engine::Label> mTitle;
    engine::Ref<engine::Widget> mCounter;
    DESCRIBE(UIPackageItemExplainPopup, UIBasePopup, mRewardScroll, mTitle, mCounter)

    void SetPackageIndex(int index);  // the package's index in ItemTable
};

}  // namespace game
