#pragma once

#include "engine/core/Component.h"

// The town as players find it: on a full day, on a quiet one, out of hearts, with all stages won.
class TownGallery final : public engine::Component {
  public:
    DESCRIBE(TownGallery, engine::Component)
    DESCRIBE_METHODS(OnClickFull, OnClickQuiet, OnClickOutOfHearts, OnClickAllWon, OnClickHome)

    void OnClickFull();
    void OnClickQuiet();
    void OnClickOutOfHearts();
    void OnClickAllWon();
    void OnClickHome();  // comes home from a won stage

  protected:
    void OnCreated() override;

  private:
    void OpenTown();
};
