#include "game/windows/widgets/Dimming.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/widgets/Brush.h"

namespace game {
namespace {

const engine::DescribedClasses<Dimming> kClass;

constexpr float kLowest = 0.62f, kFurther = 0.35f;

}  // namespace

void Dimming::Draw(const engine::Brush& brush) {
    const std::int64_t frame = engine::Runtime::Get().clock.FrameNumber();
    if (std::exchange(sFrame, frame) != frame || sLowest == this) {
        sLowest = this;
        sDark = 0;
    }
    // While a lower window fades in or out, the windows above darken less or more.
    engine::Color shade = brush.color;
    shade.a *= kLowest + (kFurther - kLowest) * sDark;
    sDark = std::max(sDark, brush.color.a);
    SpriteWidget::Draw({brush.list, brush.camera, shade});
}

}  // namespace game
