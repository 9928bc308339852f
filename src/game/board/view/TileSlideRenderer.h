#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Enum.h"
#include "engine/core/Math.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

ENUM(SlideMode, Width, Height)

// A picture that fills up along one axis, like a gauge.
class TileSlideRenderer final : public engine::Component {
  public:
    float mMaxValue = 1;  // its length when it is full
    SlideMode mMode = SlideMode::Width;
    engine::Ref<engine::SpriteRenderer> foreground;
    DESCRIBE(TileSlideRenderer, engine::Component, mMaxValue, mMode, foreground)

    void SetValue(float ratio);  // 0 to 1
    void SetSortingOrder(int minSortingOrder);
    engine::SpriteRenderer* GetMaxSortingOderSpriteRenderer() const;
    int GetMaxSortingOder() const;
    const std::vector<engine::SpriteRenderer*>& GetSprites() const { return mSprites; }

  protected:
    void OnCreated() override;

  private:
    engine::Vector2 mMaxSize{1, 1};
    std::vector<engine::SpriteRenderer*> mSprites;
    std::vector<int> mSortingOrders;  // as the template has them
};

}  // namespace game
