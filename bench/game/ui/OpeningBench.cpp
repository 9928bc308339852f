#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/game/board/WholeGame.h"
#include "game/ui/lobby/UIWindowTopWidget.h"
#include "game/ui/stage/UIStagePausePopup.h"
#include "game/ui/stage/UIWindowStageReady.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

using Moment = std::chrono::steady_clock;

double SecondsSince(Moment::time_point start) {
    return std::chrono::duration<double>(Moment::now() - start).count();
}

template <class Window>
void OpenAndClose(engine::Runtime& runtime) {
    UIManager::Instance().OpenModalWindow<Window>()->InActive();
    runtime.RunFrame();
}

// The window from which stages are started, with all that a window can have, above a board. Others have been
// open before: fonts, sheets and the bar of goods are there.
void Opening(benchmark::State& state, bool isFirst) {
    std::string level = "colors: blue, green, orange, purple, red\ngoal: 900000 red\nboard:\n";
    for (int y = 0; y < 9; ++y) level += ". . . . . . . . .\n";
    std::unique_ptr<WholeGame> game;
    double frames = 0;
    for (auto _ : state) {
        if (isFirst || !game) {
            game.reset();
            game = std::make_unique<WholeGame>(level);
            if (!game->stage) return state.SkipWithError("there is no stage");
            OpenAndClose<UIStagePausePopup>(game->runtime);
            OpenAndClose<UIWindowTopWidget>(game->runtime);
            if (!isFirst) OpenAndClose<UIWindowStageReady>(game->runtime);
        }
        const Moment::time_point start = Moment::now();
        auto* window = UIManager::Instance().OpenModalWindow<UIWindowStageReady>();
        state.SetIterationTime(SecondsSince(start));
        const Moment::time_point isOpen = Moment::now();
        game->runtime.RunFrame();
        frames += SecondsSince(isOpen);
        window->InActive();
        game->runtime.RunFrame();
    }
    state.counters["first_frame_us"] = benchmark::Counter(frames * 1e6, benchmark::Counter::kAvgIterations);
}
BENCHMARK_CAPTURE(Opening, first, true)
    ->Name("windows/opening_first")
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(20);
BENCHMARK_CAPTURE(Opening, again, false)
    ->Name("windows/opening_again")
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(1000);

}  // namespace
}  // namespace game
