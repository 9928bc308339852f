#include <benchmark/benchmark.h>

#include <vector>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"

namespace engine {
namespace {

std::vector<SceneObject*> MakeObjects(int count) {
    std::vector<SceneObject*> objects;
    SceneObject& root = SceneObject::Create("root");
    for (int i = 0; i < count; ++i) objects.push_back(&SceneObject::Create("object", &root));
    return objects;
}

void FrameWith1000Tweens(benchmark::State& state) {
    Runtime runtime;
    runtime.AllowLeaps(false);
    for (SceneObject* object : MakeObjects(1000)) Tween::MoveLocal(*object, {1, 1, 0}, 1e6f).Start();
    for (auto _ : state) runtime.RunFrame();
}
BENCHMARK(FrameWith1000Tweens);

void StartAndEndATween(benchmark::State& state) {
    Runtime runtime;
    SceneObject& object = SceneObject::Create("object");
    for (auto _ : state) {
        Tween::MoveLocal(object, {1, 1, 0}, 1).Start().Kill();
        runtime.RunFrame();
    }
}
BENCHMARK(StartAndEndATween);

// The tweens of one turn on the board: 20 blocks fall 2 to 5 cells, each on a timeline of its own that ends
// with a callback, while the clock leaps from landing to landing.
void FallsOfOneTurn(benchmark::State& state) {
    Runtime runtime;
    const std::vector<SceneObject*> blocks = MakeObjects(20);
    int landed = 0;
    for (auto _ : state) {
        Timeline last;
        for (std::size_t i = 0; i < blocks.size(); ++i) {
            Timeline fall = Timeline::Create();
            const int cells = 2 + static_cast<int>(i) % 4;
            for (int cell = 0; cell < cells; ++cell) {
                const Vector3 position{static_cast<float>(i), static_cast<float>(cell), 0};
                fall.Insert(static_cast<float>(cell) * 0.112f,
                            Tween::Move(*blocks[i], position, 0.112f).SetEase(Ease::Linear));
            }
            fall.SetEase(Ease::QuadIn);
            fall.Append([&landed] { ++landed; });
            fall.Play();
            if (cells == 5) last = fall;
        }
        while (last.IsActive()) runtime.RunFrame();
    }
    state.counters["frames"] = benchmark::Counter(static_cast<double>(runtime.clock.FrameNumber()),
                                                  benchmark::Counter::kAvgIterations);
}
BENCHMARK(FallsOfOneTurn);

}  // namespace
}  // namespace engine
