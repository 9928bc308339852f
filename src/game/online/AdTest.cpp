#include "game/online/AdTest.h"

#include "engine/core/DescribeClasses.h"
#include "engine/render/Overlay.h"

namespace game {
namespace {

const engine::DescribedClasses<AdTest> kClass;

}  // namespace

void AdTest::OnUpdate() {
    constexpr float kSize = 200;
    if (!engine::Overlay::Exists()) return;
    engine::Rect place{0, 0, kSize, kSize};
    for (const char* caption : {"Initialize", "RewardedAd", "NativeAd"}) {
        engine::Overlay::Get().Button(place, caption);
        place.y += kSize;
    }
}

}  // namespace game
