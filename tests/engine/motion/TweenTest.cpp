#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"

namespace engine {
namespace {

TEST(Tween, ArrivesExactlyAndCallsBackOnce) {
    Runtime runtime;
    SceneObject& block = SceneObject::Create("block");
    int calls = 0;
    const TweenHandle tween =
        Tween::Move(block, {0.3f, -0.7f, 0}, 0.16f).OnComplete([&] { ++calls; }).Start();
    runtime.RunFor(0.1f);
    EXPECT_TRUE(tween.IsActive());
    runtime.RunFor(0.5f);
    EXPECT_FALSE(tween.IsActive());
    EXPECT_EQ(block.Position(), (Vector3{0.3f, -0.7f, 0}));
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace engine
