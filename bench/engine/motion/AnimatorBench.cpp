#include <benchmark/benchmark.h>

#include <fstream>
#include <string>
#include <vector>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "engine/motion/AnimatorController.h"

namespace engine {
namespace {

std::shared_ptr<const AnimatorController> BlockController() {
    std::ifstream file("data/animators/block.json");
    const std::string json{std::istreambuf_iterator<char>(file), {}};
    Error error;
    return ReadAnimatorController(json, error);
}

void SetATrigger(benchmark::State& state) {
    Runtime runtime;
    Animator& animator = SceneObject::Create("block").AddComponent<Animator>();
    animator.SetController(BlockController());
    for (auto _ : state) {
        animator.SetTrigger("Landing");
        animator.ResetTrigger("Landing");
    }
}
BENCHMARK(SetATrigger);

// 20 blocks fall and land. Nothing else runs, so the clock leaps to the end of the landing.
void LandingsOfOneTurn(benchmark::State& state) {
    Runtime runtime;
    const auto controller = BlockController();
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
