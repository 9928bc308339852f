#include <benchmark/benchmark.h>

#include "simulator/SimulateWorkers.h"

namespace game {
namespace {

// Stages played from start to result on all cores, by players of each kind. The data is read anew each time.
void Stages(benchmark::State& state) {
    SimulateRequest request;
    request.stages = {10001, 10002, 10003, 10004, 10005};
    request.games = 400;
    std::size_t played = 0;
    for (auto _ : state) {
        PlayOnAllCores(request, [&played](const SimulateSet&, const std::vector<SimulatedGame>& games) {
            played += games.size();
        });
    }
    state.counters["stages_per_second"] =
        benchmark::Counter(static_cast<double>(played), benchmark::Counter::kIsRate);
}
BENCHMARK(Stages)->Name("simulator/stages")->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
