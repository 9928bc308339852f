#include "game/windows/widgets/UIThemeWindowGlow.h"

#include <cmath>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/foundation/Singleton.h"

namespace game {
namespace {

const engine::DescribedClasses<UIThemeWindowGlow> kClass;

struct Glows : Singleton<Glows> {
    std::unordered_map<std::string, UIThemeWindowGlow::GlowInfo> byName;
};

}  // namespace

UIThemeWindowGlow::GlowInfo& UIThemeWindowGlow::CurInfo() const {
    return Glows::Instance().byName[Object().Name()];
}

void UIThemeWindowGlow::OnCreated() {
    if (!mWindowGlow || !mWindowGlowBG) return;
    const engine::Rect glow = engine::BoundsOfWidgets(*mWindowGlow, *mWindowGlow, true);
    mGlowMoveLimit = mWindowGlowBG->Size().x - glow.width;
    mGlowStartPos = {-mGlowMoveLimit / 2 - (glow.x + glow.width / 2), 0, 0};
    mGlowEndPos = mGlowStartPos + engine::Vector3{mGlowMoveLimit, 0, 0};
    CurInfo().curPos = (mGlowStartPos + mGlowEndPos) * 0.5f;
}

void UIThemeWindowGlow::UpdateGlow(float move) {
    if (!mWindowGlow || !mWindowGlowBG) return;
    const std::int64_t frame = engine::Runtime::Get().clock.FrameNumber();
    if (std::exchange(CurInfo().updateFrame, frame) != frame) return Move(move);
    mWindowGlow->SetLocalPosition(CurInfo().curPos);
}

void UIThemeWindowGlow::Move(float move) {
    GlowInfo& info = CurInfo();
    if (mGlowMoveLimit <= 0) {  // as wide as the frame: it has nowhere to go
        info.curPos = (mGlowStartPos + mGlowEndPos) * 0.5f;
    } else {
        // The way there and back is treated as one way of twice the length.
        const float from = info.curPos.x - mGlowStartPos.x, there = mGlowMoveLimit;
        float way = std::fmod((info.dir > 0 ? from : 2 * there - from) + move, 2 * there);
        if (way < 0) way += 2 * there;
        info.dir = way <= there ? 1.0f : -1.0f;
        info.curPos.x = mGlowStartPos.x + (way <= there ? way : 2 * there - way);
    }
    mWindowGlow->SetLocalPosition(info.curPos);
}

}  // namespace game
