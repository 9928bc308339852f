#pragma once

#include "engine/widgets/Label.h"

namespace game {

// For a button that gives gold for watching an ad: shows how many are left, and if the next one is ready.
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
