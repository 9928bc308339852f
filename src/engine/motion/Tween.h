#pragma once

#include <cstdint>

#include "engine/core/Function.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/motion/Ease.h"

namespace engine {

class SceneObject;
class TweenRunner;

// A running tween or timeline; a plain value that may be dropped. All of it is harmless once it has ended.
class TweenHandle {
  public:
    bool IsActive() const;   // has neither ended nor been killed
    bool IsPlaying() const;  // active and not paused
    void Pause();
    void Play();
    // Stops where it is and calls nothing; with `complete` it jumps to its end first, callbacks included.
    void Kill(bool complete = false);
    int Id() const;
    WaitList* WaitForEnd() const;  // for co_await

  protected:
    friend class TweenRunner;
    std::uint32_t mSlot = 0;  // 0: none
    std::uint32_t mNumber = 0;
};

// The description of a tween. It does nothing until it is started or put into a timeline; it takes its start
// value when it begins.
//
//     Tween::Move(object, position, 0.16f).SetEase(Ease::QuadOut).OnComplete([...] {...}).Start();
class [[nodiscard]] Tween {
  public:
    static Tween Move(SceneObject& object, Vector3 to, float seconds);       // world position
    static Tween MoveLocal(SceneObject& object, Vector3 to, float seconds);
    static Tween RotateLocal(SceneObject& object, Vector3 degrees, float seconds);  // plain numbers, may pass 360
    static Tween Scale(SceneObject& object, Vector3 to, float seconds);
    // Any value: read once when it begins, then set at every step. Ends with `owner`.
    static Tween Value(SceneObject& owner, Function<float()> get, Function<void(float)> set, float to, float seconds);

    Tween&& SetEase(Ease ease) &&;
    Tween&& SetEase(const Curve* curve) &&;  // must outlive the tween; none is linear
    Tween&& SetPingPong() &&;                // out and back once, the duration each way, one completion
    Tween&& SetRealTime() &&;                // goes on while game time stands still
    Tween&& OnStart(Callback callback) &&;
    Tween&& OnComplete(Callback callback) &&;

    TweenHandle Start() &&;

  private:
    friend class TweenRunner;
    friend class Timeline;
    // The motion room fills this in.
};

// Tweens and callbacks on one line of time, played as one. Made empty and paused.
class Timeline : public TweenHandle {
  public:
    Timeline() = default;
    static Timeline Create();

    void Insert(float seconds, Tween tween);  // at an absolute time
    void Insert(float seconds, Callback callback);
    void Append(Tween tween);
    void Append(Callback callback);
    void SetEase(Ease ease);  // one ease over the whole: it remaps the time
};

}  // namespace engine
