#include "engine/core/DescribeClasses.h"
#include "engine/motion/Animator.h"
#include "engine/motion/AnimatorController.h"
#include "engine/motion/Body.h"

namespace engine {
namespace {

const DescribedClasses<Animator, AnimatorController, AnimatorState, AnimatorTransition, AnimationTrack,
                       AnimationKey, AnimationEvent, AnimatorStateHook, Body, Curve, Curve::Key>
    kMotionClasses;

}  // namespace
}  // namespace engine
