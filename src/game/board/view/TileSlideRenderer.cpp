#include "game/board/view/TileSlideRenderer.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/render/SpriteRenderer.h"

namespace game {
namespace {

const engine::DescribedClasses<TileSlideRenderer> kClasses;

}  // namespace

void TileSlideRenderer::OnCreated() {
    mSprites = Object().GetComponentsInChildren<engine::SpriteRenderer>(true);
    for (const engine::SpriteRenderer* sprite : mSprites) mSortingOrders.push_back(sprite->sortingOrder);
    if (!foreground) return;
    mMaxSize = foreground->size;
    (mMode == SlideMode::Width ? mMaxSize.x : mMaxSize.y) = mMaxValue;
}

void TileSlideRenderer::SetValue(float ratio) {
    if (!foreground) return;
    engine::Vector2 size = mMaxSize;
    (mMode == SlideMode::Width ? size.x : size.y) *= std::clamp(ratio, 0.0f, 1.0f);
    foreground->size = size;
}

void TileSlideRenderer::SetSortingOrder(int minSortingOrder) {
    for (std::size_t i = 0; i < mSprites.size(); ++i) {
        mSprites[i]->sortingOrder = minSortingOrder + mSortingOrders[i];
    }
}

engine::SpriteRenderer* TileSlideRenderer::GetMaxSortingOderSpriteRenderer() const {
    const auto highest = std::ranges::max_element(
        mSprites, {}, [](const engine::SpriteRenderer* sprite) { return sprite->sortingOrder; });
    return highest == mSprites.end() ? foreground.Get() : *highest;
}

int TileSlideRenderer::GetMaxSortingOder() const {
    return mSprites.empty() ? 0 : GetMaxSortingOderSpriteRenderer()->sortingOrder;
}

}  // namespace game
