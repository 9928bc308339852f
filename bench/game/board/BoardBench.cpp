#include <benchmark/benchmark.h>

#include "bench/game/board/BareBoard.h"
#include "game/board/PuzzleSuggest.h"
#include "game/board/TestBoard.h"

namespace game {
namespace {

constexpr int kColors = 5;

std::string OpenLevel(int side) {
    std::string map = "colors: blue, green, orange, purple, red\ngoal: 2000000000 points\nboard:\n";
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) map += ". ";
        map += '\n';
    }
    return map;
}

// Patterns without a number are in no recipe.
void MakeNoSpecialBlocks() {
    GameTableManager& tables = GameTableManager::Instance();
    std::vector<BlockMatchData> patterns;
    for (int type = 0; type <= static_cast<int>(BlockMatchType::Square); ++type) {
        const auto* rows = tables.GetBlockMatchDatas(static_cast<BlockMatchType>(type));
        if (!rows) continue;
        for (const auto& row : *rows) patterns.emplace_back(*row).index = 0;
    }
    tables.SetBlockMatches(patterns);
}

// A random move of those that match, played until the board rests.
void PlayTurn(TestBoard& game) {
    PuzzleBoard& board = game.Board();
    const std::vector<Swap>& swaps = board.CurrentSuggest()->PossibleColorSwaps();
    if (swaps.empty()) {
        board.OnStartRegenLevel([&board] { board.OnEndRegenLevel(); }, true, 0);
    } else {
        const Swap& swap = game.runtime.random.Pick(swaps);
        board.SwapTiles(swap.tileB.Get(), swap.tileA.Get());
    }
    do {
        game.runtime.RunFrame();
    } while (!board.CurrentlyHandleInput() || board.IsLevelRegening());
    for (int i = 0; i < 3; ++i) game.runtime.RunFrame();  // the stage looks whether the game has ended
}

void SettledTurns(benchmark::State& state) {
    TestBoard game(OpenLevel(static_cast<int>(state.range(0))), 1 << 30);
    MakeNoSpecialBlocks();
    game.Settle();
    const auto firstFrame = game.runtime.clock.FrameNumber();
    for (auto _ : state) PlayTurn(game);
    state.counters["frames"] = static_cast<double>(game.runtime.clock.FrameNumber() - firstFrame) / static_cast<double>(state.iterations());
    state.counters["settled_turns_per_second"] =
        benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}

void BareTurns(benchmark::State& state) {
    BareBoard board(static_cast<int>(state.range(0)), static_cast<int>(state.range(0)), kColors);
    for (auto _ : state) board.PlayTurn();
    state.counters["settled_turns_per_second"] =
        benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}

const int registered = [] {
    for (const int side : {7, 9, 20}) {
        const std::string name = "board/" + std::to_string(side) + "x" + std::to_string(side);
        benchmark::RegisterBenchmark(name.c_str(), SettledTurns)->Arg(side);
        benchmark::RegisterBenchmark((name + "/bare").c_str(), BareTurns)->Arg(side);
    }
    return 0;
}();

}  // namespace
}  // namespace game
