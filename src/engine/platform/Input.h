#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Runtime.h"

namespace engine {

enum class MouseButton : std::uint8_t { Left, Right, Middle };
enum class Key : std::uint8_t { Back };  // Escape on a keyboard

struct InputEvent {
    enum class Kind : std::uint8_t {
        TouchDown,
        TouchMove,
        TouchUp,
        TouchCancel,  // the system took the finger away, say for a call
        MouseDown,
        MouseMove,
        MouseUp,
        Wheel,
        KeyDown,
    };

    Kind kind;
    Vector2 position{};  // pixels from the lower left corner of the window
    std::int64_t finger = 0;
    MouseButton button = MouseButton::Left;
    float wheel = 0;  // notches, up is positive
    Key key = Key::Back;
};

struct Touch {
    enum class Phase : std::uint8_t { Began, Moved, Stationary, Ended, Canceled };

    std::int64_t finger = 0;
    Phase phase = Phase::Began;
    Vector2 position{};
    Vector2 movement{};  // in this frame
};

// What the player's fingers, mouse and keys do in this frame. Positions are pixels from the lower left
// corner.
//
// Events from the window and from tests come in through `Handle`, and count from the next frame on:
//
//     Input::Get().Press({540, 960});
//     runtime.RunFrame();
class Input final : public FrameSystem {
  public:
    static Input& Get();  // made at its first use, closed with the engine
    Input();
    ~Input() override;

    void Handle(const InputEvent& event);
    void Press(Vector2 position) { Handle({InputEvent::Kind::MouseDown, position}); }
    void Move(Vector2 position) { Handle({InputEvent::Kind::MouseMove, position}); }
    void Release(Vector2 position) { Handle({InputEvent::Kind::MouseUp, position}); }

    // The pointer: the first finger, or the mouse with its left button.
    bool IsPointerPressed() const { return IsButtonPressed(MouseButton::Left); }  // in this frame
    bool IsPointerHeld() const { return IsButtonHeld(MouseButton::Left); }
    bool IsPointerReleased() const { return IsButtonReleased(MouseButton::Left); }  // in this frame
    Vector2 PointerPosition() const { return mPosition; }
    int PointerPressNumber() const { return mPointerPressNumber; }  // tells one press from the next

    bool IsTouchSupported() const { return mIsTouchSupported; }
    const std::vector<Touch>& Touches() const { return mTouches; }  // in the order in which they began

    bool IsButtonPressed(MouseButton button) const { return Of(button).isPressed; }
    bool IsButtonHeld(MouseButton button) const { return Of(button).isHeld; }
    bool IsButtonReleased(MouseButton button) const { return Of(button).isReleased; }
    float Wheel() const { return mWheel; }  // notches in this frame, up is positive

    bool IsKeyPressed(Key key) const {
        return mKeys[static_cast<std::size_t>(key)];
    }  // went down in this frame

    void RunStep(FrameStep step) override;
    Nanoseconds NextDue() const override;
    void OnApplicationPaused(bool paused) override;

  private:
    struct Button {
        bool isPressed = false, isHeld = false, isReleased = false;
    };

    const Button& Of(MouseButton button) const { return mButtons[static_cast<std::size_t>(button)]; }
    void ForgetLastFrame();
    bool Apply(const InputEvent& event);
    bool ApplyTouch(const InputEvent& event);
    bool ApplyButton(MouseButton button, bool down);

    static Input* sCurrent;

    std::deque<InputEvent> mEvents;
    std::vector<Touch> mTouches;
    std::array<Button, 3> mButtons;
    std::array<bool, 1> mKeys{};
    Vector2 mPosition;
    int mPointerPressNumber = 0;
    std::optional<std::int64_t> mPointerFinger;  // the touch that is the pointer
    float mWheel = 0;
    bool mIsTouchSupported = false;
    bool mHasDragged = false;  // the mouse moved in this frame with its left button down
    bool mHasNews = false;     // something holds for this frame only
};

}  // namespace engine
