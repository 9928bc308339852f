#include <gtest/gtest.h>

#include <filesystem>

#include "game/board/TestBoard.h"
#include "packer/Work.h"
#include "recorder/FilmScript.h"

namespace recorder {
namespace {

// Every touch of a script must be possible and change the board.
TEST(FilmScript, OfTheHelpCanBePlayedAndHaveTheirPage) {
    for (const auto& file : std::filesystem::directory_iterator("data/art/films")) {
        const std::string name = file.path().stem();
        EXPECT_TRUE(std::filesystem::exists("data/art/pages/" + name + ".txt")) << name;
        std::string text;
        FilmScript script;
        ASSERT_FALSE(packer::ReadFile(file.path(), text));
        const engine::Error error = script.Read(text);
        ASSERT_FALSE(error) << name << ": " << error.text;

        game::TestBoard board(script.level);
        ASSERT_TRUE(board.isStarted) << name;
        board.Settle();
        for (const FilmScript::Touch& touch : script.touches) {
            const std::string before = board.Map();
            game::Tile* touched = board.Board().GetCenterTile(touch.from.x, touch.from.y);
            ASSERT_TRUE(touched) << name;
            if (touch.from == touch.to) {
                EXPECT_TRUE(touched->IsSelectExplode()) << name;
                board.Board().HandleSelected(touched);
            } else {
                board.Board().SwapTiles(*board.Board().GetCenterTile(touch.to.x, touch.to.y), *touched);
            }
            board.Settle();
            EXPECT_NE(board.Map(), before) << name;
        }
    }
}

TEST(FilmScript, SaysWhatIsWrongWithATouch) {
    for (const char* text :
         {"", "colors: red\n", "tap: 2\n", "tap: 1,1 2,2\n", "drag: 1,1\n", "drag: 1,x 2,2\n"}) {
        EXPECT_TRUE(FilmScript().Read(text)) << text;
    }
}

}  // namespace
}  // namespace recorder
