#pragma once

#include "engine/widgets/Label.h"

namespace game {

// Stands on a button that gives gold for a film: how many are left, and whether the next one waits already.
class UIAdMovie final : public engine::Component {
  public:
    DESCRIBE(UIAdMovie, engine::Component)

    int BtnHeight() const;
    void UpdateCount();
    void DisableCount();

  protected:
    void OnCreated() override { Find(); }

  private:
    void Find();

    engine::Ref<engine::Widget> mBtn;
    engine::Ref<engine::SceneObject> mObjCount, mObjNew;
    engine::Ref<engine::Label> mLabelCount;
};

}  // namespace game
