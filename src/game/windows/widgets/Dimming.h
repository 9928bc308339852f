#pragma once

#include <cstdint>

#include "engine/widgets/SpriteWidget.h"

namespace game {

// Darkens what lies behind a window. The lowest of several does most of it, those above add a little.
class Dimming final : public engine::SpriteWidget {
  public:
    DESCRIBE(Dimming, engine::SpriteWidget)

    void Draw(const engine::Brush& brush) override;

  private:
    // Windows are drawn from the lowest to the highest: the first one drawn, and how much is dark by then.
    static inline const Dimming* sLowest = nullptr;
    static inline std::int64_t sFrame = -1;
    static inline float sDark = 0;
};

}  // namespace game
