#pragma once

#include "engine/widgets/SpriteWidget.h"

namespace game {

// A picture that can be shown without its colours, or brighter than it is.
class UISpriteGray final : public engine::SpriteWidget {
  public:
    bool isGray = false, isBright = false;
    DESCRIBE(UISpriteGray, engine::SpriteWidget, isGray, isBright)

    void GrayScale(bool gray) { isGray = gray; }
    void Bright(bool bright) { isBright = bright; }

    const engine::Material* GetMaterial() const override;
};

}  // namespace game
