#pragma once

#include "engine/core/Component.h"

// What grows over months, for a player who has come some way.
class BookGallery final : public engine::Component {
  public:
    DESCRIBE(BookGallery, engine::Component)
    DESCRIBE_METHODS(OnClickStamps, OnClickPass, OnClickPassBought)

    void OnClickStamps();
    void OnClickPass();
    void OnClickPassBought();

  protected:
    void OnCreated() override;
};
