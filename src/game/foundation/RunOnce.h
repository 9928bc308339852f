#pragma once

#include <type_traits>
#include <utility>

#include "engine/core/Function.h"

namespace game {

// Tells whoever waits, if anybody does, and forgets him before: what he does may make another wait here.
template <class... Arguments>
void RunOnce(engine::Function<void(Arguments...)>& callback, std::type_identity_t<Arguments>... arguments) {
    if (const auto called = std::exchange(callback, {})) called(std::forward<Arguments>(arguments)...);
}

}  // namespace game
