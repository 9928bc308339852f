#include <gtest/gtest.h>

#include "game/board/PuzzleSuggest.h"
#include "game/board/TestBoard.h"

namespace game {
namespace {

TEST(TurnTest, Debug) {
    TestBoard game("colors: blue, green, orange, purple, red\ngoal: 2000000000 points\nboard:\n. . . . . .\n. . . . . .\n. . . . . .\n. . . . . .\n. . . . . .\n");
    game.Settle();
    for (int i = 0; i < 4; ++i) {
        std::cout << game.Map() << "\n";
        auto swaps = game.Board().CurrentSuggest()->PossibleColorSwaps();
        if (swaps.empty()) break;
        game.Board().SwapTiles(swaps[0].tileB.Get(), swaps[0].tileA.Get());
        const float start = engine::ToSeconds(game.runtime.clock.GameTime());
        do { game.runtime.RunFrame(); 
            std::cout << " " << engine::ToSeconds(game.runtime.clock.GameTime()) - start << "/";
            for (int bit = 1; bit <= 16; bit *= 2) std::cout << game.Board().HasPBCondition(PBCondiType(bit));
        } while (!game.Board().CurrentlyHandleInput());
        std::cout << "\n";
    }
}

}  // namespace
}  // namespace game
