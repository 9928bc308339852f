#pragma once

#include <vector>

#include "engine/widgets/Button.h"

// Opens the windows of timed events, for a player who has come some way in each.
class EventGallery final : public engine::Component {
  public:
    std::vector<engine::Ref<engine::Button>> mButtons;  // one for each event
    DESCRIBE(EventGallery, engine::Component, mButtons)
    DESCRIBE_METHODS(OnClickEvent)

    void OnClickEvent(engine::SceneObject* button);  // which is called like the event

  protected:
    void OnCreated() override;

  private:
    void ShowButtons();
};
