#pragma once

#include "engine/widgets/Label.h"

namespace game {

// A line about a character; without a text it takes no room.
class UICharacterInfoProfile final : public engine::Component {
  public:
    engine::Ref<engine::Label> mLabel;
    DESCRIBE(UICharacterInfoProfile, engine::Component, mLabel)

    void SetDesc(int text);  // of the tables; 0: none
};

}  // namespace game
