#include "engine/motion/Animator.h"

namespace engine {

void Animator::SetController(std::shared_ptr<const AnimatorController> newController) {
    mController = std::move(newController);
}

void Animator::SetTrigger(std::string_view) {}
void Animator::ResetTrigger(std::string_view) {}
void Animator::SetInteger(std::string_view, int) {}
void Animator::SetBool(std::string_view, bool) {}
bool Animator::GetBool(std::string_view) const {
    return false;
}
void Animator::Play(std::string_view, float) {}
std::string_view Animator::CurrentState() const {
    return {};
}
float Animator::NormalizedTime() const {
    return 0;
}

}  // namespace engine
