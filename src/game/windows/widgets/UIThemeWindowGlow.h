#pragma once

#include <cstdint>

#include "engine/core/SceneObject.h"
#include "engine/widgets/Widget.h"

namespace game {

// A glow that goes to and fro across a window's frame. When the window opens again it goes on from where it
// was: all glows of one name move as one.
class UIThemeWindowGlow final : public engine::Component {
  public:
    struct GlowInfo {
        engine::Vector3 curPos;
        float dir = 1;  // 1: to the right, -1: to the left
        std::int64_t updateFrame = -1;
    };

    engine::Ref<engine::SceneObject> mWindowGlow;
    engine::Ref<engine::Widget> mWindowGlowBG;  // the frame
    DESCRIBE(UIThemeWindowGlow, engine::Component, mWindowGlow, mWindowGlowBG)

    void UpdateGlow(float move);  // in each frame
    void Move(float move);

    engine::Vector3 GlowStartPos() const { return mGlowStartPos; }
    engine::Vector3 GlowEndPos() const { return mGlowEndPos; }
    float GlowMoveLimit() const { return mGlowMoveLimit; }
    GlowInfo& CurInfo() const;

  protected:
    void OnCreated() override;

  private:
    engine::Vector3 mGlowStartPos, mGlowEndPos;
    float mGlowMoveLimit = 0;
};

}  // namespace game
