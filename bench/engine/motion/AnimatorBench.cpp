#include <benchmark/benchmark.h>

#include <vector>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "engine/motion/AnimatorController.h"

namespace engine {
namespace {

constexpr const char* kBlock = R"({
    "states": [
        { "name": "Idle" },
        { "name": "Falling" },
        { "name": "Landing",
          "tracks": [{ "property": "scale", "keys": [{ "at": 0.06, "value": [1.08, 0.92] }, { "at": 0.12, "value": [1, 1] }] }],
          "next": [{ "to": "Idle" }] }
    ],
    "fromAny": [{ "to": "Falling", "trigger": "Falling" }, { "to": "Landing", "trigger": "Landing" }]
})";

void SetATrigger(benchmark::State& state) {
    Runtime runtime;
    Error error;
    Animator& animator = SceneObject::Create("block").AddComponent<Animator>();
    animator.SetController(ReadAnimatorController(kBlock, error));
    for (auto _ : state) {
        animator.SetTrigger("Landing");
        animator.ResetTrigger("Landing");
    }
}
BENCHMARK(SetATrigger);

// 20 blocks fall and land; nobody looks, so the clock leaps to the end of the landing.
void LandingsOfOneTurn(benchmark::State& state) {
    Runtime runtime;
    Error error;
    const auto controller = ReadAnimatorController(kBlock, error);
    std::vector<Animator*> blocks;
    for (int i = 0; i < 20; ++i) {
        blocks.push_back(&SceneObject::Create("block").AddComponent<Animator>());
        blocks.back()->SetController(controller);
    }
    for (auto _ : state) {
        for (Animator* block : blocks) block->SetTrigger("Falling");
        runtime.RunFrame();
        for (Animator* block : blocks) block->SetTrigger("Landing");
        runtime.RunFrame();
        while (blocks.back()->CurrentState() != "Idle") runtime.RunFrame();
    }
}
BENCHMARK(LandingsOfOneTurn);

}  // namespace
}  // namespace engine
