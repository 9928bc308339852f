#include "game/foundation/FpsLogger.h"

#include <cmath>

#include "engine/platform/Window.h"
#include "engine/render/Overlay.h"
#include "game/foundation/Text.h"

namespace game {
namespace {

constexpr float kNewestWeight = 0.1f;
constexpr engine::Color kCyan{0, 1, 1, 1};

}  // namespace

void FpsLogger::Update(float deltaTime) {
    if (deltaTime > 0) mFpsTime += (deltaTime - mFpsTime) * kNewestWeight;
}

void FpsLogger::Draw() const {
    if (!engine::Overlay::Exists()) return;
    const long fps = mFpsTime > 0 ? std::lround(1 / mFpsTime) : 0;
    const engine::Vector2 screen = engine::ScreenSize();
    engine::Overlay::Get().Label({5, screen.y * (1 - 0.025f), screen.x, screen.y * 0.02f},
                                 Text::Format("{0:0} fps \r\n{1}", fps, mVersionTitle),
                                 {.color = kCyan, .fontSize = std::trunc(screen.y * 0.016f)});
}

}  // namespace game
