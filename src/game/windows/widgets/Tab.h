#pragma once

#include "engine/widgets/Toggle.h"

namespace game {

// Opens a page of a window. Of the tabs of a group one is on, and only its page is shown.
class Tab final : public engine::Toggle {
  public:
    engine::OptionalRef<engine::SceneObject> mPage;
    DESCRIBE(Tab, engine::Toggle, mPage)

  protected:
    void OnCreated() override;

  private:
    void ShowPage();
};

}  // namespace game
