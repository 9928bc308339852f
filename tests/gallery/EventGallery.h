#pragma once

#include "engine/core/Component.h"

// Opens the windows of timed events, for a player who has come some way in each.
class EventGallery final : public engine::Component {
  public:
    DESCRIBE(EventGallery, engine::Component)
    DESCRIBE_METHODS(OnClickEvent)

    void OnClickEvent(engine::SceneObject* button);  // which is called like the event

  protected:
    void OnCreated() override;
};
