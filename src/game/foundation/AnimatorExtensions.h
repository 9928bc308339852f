#pragma once

#include <string_view>

#include "engine/motion/Animator.h"

// Parameters and states of an animator that may be missing.

namespace game {

inline void SetPlayEvent(engine::Animator* animator, std::string_view name) {
    if (animator) animator->Play(name);
}
inline void SetIntegerEvent(engine::Animator* animator, std::string_view name, int value) {
    if (animator) animator->SetInteger(name, value);
}
inline void SetBoolEvent(engine::Animator* animator, std::string_view name, bool value) {
    if (animator) animator->SetBool(name, value);
}

}  // namespace game
