#include "game/windows/widgets/UIFitText.h"

#include <algorithm>
#include <cmath>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UIFitText> kClass;

}  // namespace

void UIFitText::Fit() {
    auto* widget = Object().GetComponent<engine::Widget>();
    if (!widget) return;
    const float margin = mMargin + (mButton && mButton->IsActive() ? mButton->Size().x : 0);
    mText->size.x = mRange.y - margin;
    widget->size.x = std::clamp(std::ceil(mText->PrintedSize().x) + margin, mRange.x, mRange.y);
}

}  // namespace game
