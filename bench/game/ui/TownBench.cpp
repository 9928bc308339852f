#include <benchmark/benchmark.h>

#include <cmath>

#include "bench/Allocations.h"
#include "bench/game/board/WholeGame.h"
#include "engine/platform/Input.h"
#include "game/ui/collection/UIWindowLobbyCollect.h"
#include "game/ui/lobby/UIWindowLobby.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

// One frame of the town with all its controls, up to what the graphics device gets.
void Town(benchmark::State& state, bool isDragged) {
    WholeGame game("colors: blue, green, red\ngoal: 9 red\nboard:\n. . .\n. . .\n. . .\n");
    game.runtime.scenes.LoadScene("LobbyScene");
    game.runtime.RunFor(1);
    UIManager::SetActiveUICamera(true);
    UIManager::Instance().OpenModalWindow<UIWindowLobbyCollect>();
    UIManager::Instance().OpenModalWindow<UIWindowLobby>();
    game.runtime.RunFor(1);

    engine::Input& input = engine::Input::Get();
    if (isDragged) input.Press({540, 1000});
    float angle = 0;
    std::size_t drawCalls = 0, quads = 0;
    const std::size_t allocations = CountAllocations();
    for (auto _ : state) {
        if (isDragged) input.Move({540 + 400 * std::sin(angle += 0.02f), 1000});
        game.runtime.RunFrame();
        drawCalls = game.device.drawCalls;
        quads = game.device.quads;
    }
    state.counters["draws"] = static_cast<double>(drawCalls);
    state.counters["quads"] = static_cast<double>(quads);
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(CountAllocations() - allocations),
                                                       benchmark::Counter::kAvgIterations);
}
BENCHMARK_CAPTURE(Town, standing, false)->Name("town/standing")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Town, dragged, true)->Name("town/dragged")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
