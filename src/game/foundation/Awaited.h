#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "engine/core/Routine.h"
#include "engine/core/Runtime.h"

namespace game {

// What a callback brings later, or never: for routines that wait for it, but not for ever.
//
//     const Awaited<bool> isKnown;
//     WebManager::Get().RequestServerTime(isKnown.Expect());
//     co_await isKnown.End();
//     if (isKnown.Get().value_or(false)) …
template <class T>
class Awaited {
  public:
    explicit Awaited(float seconds = 30)
        : mUntil(engine::Runtime::Get().clock.RealTime() + engine::FromSeconds(seconds)) {}

    auto Expect() const {
        return [value = mValue](const T& came) { *value = came; };
    }
    bool IsOver() const { return *mValue || engine::Runtime::Get().clock.RealTime() >= mUntil; }
    auto End() const {
        return engine::Until([awaited = *this] { return awaited.IsOver(); });
    }
    const std::optional<T>& Get() const { return *mValue; }

  private:
    std::shared_ptr<std::optional<T>> mValue = std::make_shared<std::optional<T>>();
    engine::Nanoseconds mUntil;
};

}  // namespace game
