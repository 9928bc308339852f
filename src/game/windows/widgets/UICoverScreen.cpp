#include "game/windows/widgets/UICoverScreen.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UICoverScreen> kClass;

constexpr float kLargest = 1.6f;

}  // namespace

void UICoverScreen::OnUpdate() {
    const auto* picture = Object().GetComponent<engine::Widget>();
    if (!picture) return;
    const engine::Vector2 size = picture->Size();
    const engine::Vector2 screen = engine::UIRoot::kDesignSize + UIUtils::GetScreenSizeStretchValue() * 2;
    if (size.x <= 0 || size.y <= 0) return;
    const float standing = std::max(1.0f, screen.y / size.y);
    const float covering = std::max(standing, screen.x / size.x);
    const bool standsWhole = mAround && covering > kLargest;
    const float scale = standsWhole ? standing : covering;
    if (mAround) mAround->SetActive(standsWhole);
    const float room = (size.y * scale - screen.y) / 2;  // by which it may be moved
    Object().SetLocalScale({scale, scale, 1});
    Object().SetLocalPosition({0, std::clamp(fixedHeight * (1 - scale), -room, room), 0});
}

}  // namespace game
