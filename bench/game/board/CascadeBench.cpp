#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "bench/game/board/WholeGame.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"

namespace game {
namespace {

std::string LargeLevel(std::string_view row) {
    std::string text = "colors: blue, green, orange, purple, red\ngoal: 2000000000 points\nboard:\n";
    for (int y = 0; y < 9; ++y) text += row;
    return text;
}

// The whole game at 60 frames a second while blocks burst and fall.
void Cascade(benchmark::State& state) {
    WholeGame game(LargeLevel(". . . . . . . . .\n"));
    if (!game.stage) return state.SkipWithError("there is no stage");

    std::size_t frames = 0, drawCalls = 0;
    for (auto _ : state) {
        game.Play();
        game.runtime.RunFrame();
        ++frames;
        drawCalls += game.device.drawCalls;
    }
    state.counters["draw_calls"] = static_cast<double>(drawCalls) / static_cast<double>(frames);
    state.counters["quads"] = static_cast<double>(game.device.quads);
}
BENCHMARK(Cascade)->Name("render/cascading_9x9_board")->Unit(benchmark::kMicrosecond);

// A board full of special blocks, and one of them is tapped. No single frame may take longer than one
// sixtieth of a second.
void FullBoardExplodes(benchmark::State& state) {
    constexpr int kKinds[]{104, 107, 103, 101, 106, 102, 107, 103};
    WholeGame game(LargeLevel(". . . . . . . . .\n"));
    if (!game.stage) return state.SkipWithError("there is no stage");

    double worst = 0;
    for (auto _ : state) {
        state.PauseTiming();
        game.stage->SetLimit(30);
        PuzzleBoard& board = *game.stage->CurrentPhaseBoard();
        for (int cell = 0; cell < 81; ++cell) {
            board.CreateTileFromIndex(cell % 9, cell / 9, kKinds[cell % std::size(kKinds)], 0, true, false);
        }
        state.ResumeTiming();
        board.HandleSelected(board.GetCenterTile(4, 4));
        do {
            const auto start = std::chrono::steady_clock::now();
            game.runtime.RunFrame();
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
            worst = std::max(worst, took.count());
        } while (!board.CurrentlyHandleInput());
    }
    state.counters["worst_frame_ms"] = worst;
}
BENCHMARK(FullBoardExplodes)->Name("render/full_board_explodes")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
