#pragma once

#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/Table.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

// The bar of goods above the lobby's windows: hearts with the time until the next one, gold, stars. The
// window on top says which of them it wants.
class UIWindowTopWidget final : public UIBaseWindow {
  public:
    engine::Ref<engine::Label> mGold, mStar;
    engine::Ref<engine::Label> mHeartCountLabel, mTime;
    std::vector<engine::Ref<engine::SceneObject>> mObjects;  // one for each kind of goods
    engine::Ref<engine::Table> mTable;
    DESCRIBE(UIWindowTopWidget, UIBaseWindow, mGold, mStar, mHeartCountLabel, mTime, mObjects, mTable)
    DESCRIBE_METHODS(OnHearts)

    void SetInfo(Info data) override;
    void OnHearts();
    bool IgnoreBanner() const override { return true; }

  protected:
    void OnCreated() override;
    void OnUpdate() override;

  private:
    void UpdateGoods();
    void UpdateHearts();
};

}  // namespace game
