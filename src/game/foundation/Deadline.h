#pragma once

#include <algorithm>
#include <utility>

#include "engine/core/Runtime.h"

namespace game {

// A limit for waiting, to be asked in each frame. Only time in which the game runs counts: while it is in the
// background, no answer can be heard.
class Deadline {
  public:
    explicit Deadline(engine::Nanoseconds duration) : mLastFrame(Now()), mEnd(mLastFrame + duration) {}

    bool IsOver() { return Look() >= mEnd; }
    void Shorten(engine::Nanoseconds left) { mEnd = std::min(mEnd, Look() + left); }

  private:
    static engine::Nanoseconds Now() { return engine::Runtime::Get().clock.RealTime(); }
    engine::Nanoseconds Look() {
        const engine::Nanoseconds now = Now(), passed = now - std::exchange(mLastFrame, now);
        if (passed > engine::kSecond) mEnd += passed;
        return now;
    }

    engine::Nanoseconds mLastFrame, mEnd;
};

}  // namespace game
