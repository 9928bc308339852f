#include <benchmark/benchmark.h>

#include <string>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

class Host : public Component {
  public:
    DESCRIBE(Host, Component)

    Routine WaitFor(Wait wait) { co_await wait; }
};

void StartAndEndARoutine(benchmark::State& state) {
    Runtime runtime;
    Host& host = SceneObject::Create("host").AddComponent<Host>();
    for (auto _ : state) {
        host.StartRoutine(host.WaitFor(NextFrame()));
        runtime.RunFrame();
    }
}
BENCHMARK(StartAndEndARoutine);

void FrameWith1000WaitingRoutines(benchmark::State& state) {
    Runtime runtime;
    runtime.AllowLeaps(false);
    Host& host = SceneObject::Create("host").AddComponent<Host>();
    for (int i = 0; i < 1000; ++i) host.StartRoutine(host.WaitFor(Seconds(1e6f)));
    for (auto _ : state) runtime.RunFrame();
}
BENCHMARK(FrameWith1000WaitingRoutines);

void Resume1000Routines(benchmark::State& state) {
    Runtime runtime;
    Host& host = SceneObject::Create("host").AddComponent<Host>();
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) host.StartRoutine(host.WaitFor(NextFrame()));
        runtime.RunFrame();
    }
}
BENCHMARK(Resume1000Routines);

class Updated : public Component {
  public:
    DESCRIBE(Updated, Component)

    void OnUpdate() override {}
};

void ReadARef(benchmark::State& state) {
    Runtime runtime;
    const Ref<SceneObject> object(&SceneObject::Create("object"));
    for (auto _ : state) benchmark::DoNotOptimize(object.Get());
}
BENCHMARK(ReadARef);

// All are active: half of them wait in a routine, the others have a per-frame hook that is switched off.
void IdleFrameWith10000Objects(benchmark::State& state) {
    Runtime runtime;
    SceneObject& root = SceneObject::Create("root");
    for (int i = 0; i < 10'000; ++i) {
        SceneObject& object = SceneObject::Create("object", &root);
        Host& host = object.AddComponent<Host>();
        if (i % 2) {
            host.StartRoutine(host.WaitFor(Seconds(1e6f)));
        } else {
            object.AddComponent<Updated>().SetEnabled(false);
        }
    }
    runtime.AllowLeaps(false);
    for (auto _ : state) runtime.RunFrame();
}
BENCHMARK(IdleFrameWith10000Objects);

void MakeAndDestroyAnObject(benchmark::State& state) {
    Runtime runtime;
    for (auto _ : state) {
        SceneObject& object = SceneObject::Create("object");
        object.AddComponent<Host>();
        object.Destroy();
        runtime.RunFrame();
    }
}
BENCHMARK(MakeAndDestroyAnObject);

}  // namespace
}  // namespace engine
