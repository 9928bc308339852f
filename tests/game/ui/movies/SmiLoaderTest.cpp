#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "game/net/GameConfiguration.h"
#include "game/tables/LocailManager.h"
#include "game/ui/movies/SmiLoader.h"

namespace game {
namespace {

using Rows = std::vector<SubtitleSMI>;

TEST(SmiLoader, ReadsWhatIsSaidAndWhen) {
    const struct {
        const char* body;
        Rows rows;
    } cases[] = {
        {"<SYNC Start=1000><P Class=ENCC>Hello<br>World\n<SYNC Start=2500><P Class=ENCC>&nbsp;",
         {{0, 1000, "Hello\nWorld"}, {0, 2500, ""}}},
        {"<SYNC Start=1><P Class=ENCC><font color=\"#ff0000\">Red</font>", {{0, 1, "Red"}}},
        {"<SYNC Start=1><P Class=ENCC>{\\an8}Up", {{1, 1, "[00ffff]{\\an8}Up"}}},
        {"<SYNC Start=1><P Class=ENCC>One \n<!-- two -->\nthree", {{0, 1, "One three"}}},
        {"<SYNC Start=1000 End=2000>Both", {{0, 0, "Both"}}},
        {"<SYNC>No time\nno tag\n<SYNC Start=5>Then", {{0, 5, "Then"}}},
        {"<SYNC Start=7\nOpen\n<SYNC\n<SYNC Start=8>Closed", {{0, 7, "Open"}, {0, 8, "Closed"}}},
        {"<SYNC Start=1><SYNC Start=2>Twice", {{0, 1, ""}, {0, 2, "Twice"}}},
        {"", {}},
    };
    for (const auto& [body, rows] : cases) {
        for (const char* end : {"", "\n</BODY>\n<SYNC Start=9>Late"}) {
            EXPECT_EQ(SmiLoader::SMIParsing(std::string("<SAMI>\r\n<HEAD>\r\n<BODY>\r\n") + body + end), rows)
                << body;
        }
    }
    for (const char* other : {"", "<SAMI>", "\n<SAMI>\n<BODY>", "<sami>\n<body>", "<BODY>\n<SAMI>"}) {
        EXPECT_FALSE(SmiLoader::SMIParsing(other)) << other;
    }
}

TEST(SmiLoader, EachLanguageHasItsFolder) {
    engine::Runtime runtime;
    GameConfiguration::Instance().mSubtitlesPath = "kr,en,es";
    const struct {
        SystemLanguage language;
        std::optional<std::string> builtIn, bundle;
    } cases[] = {
        {SystemLanguage::Korean, "kr/a.smi", std::nullopt},
        {SystemLanguage::Spanish, "es/a.smi", "es/a.smi"},
        {SystemLanguage::Portuguese, std::nullopt, std::nullopt},  // the list is too short
        {SystemLanguage::Japanese, std::nullopt, std::nullopt},
    };
    for (const auto& [language, builtIn, bundle] : cases) {
        LocailManager::Instance().ChangeLanguage(language, false);
        EXPECT_EQ(SmiLoader::GetPath("a.smi", false), builtIn);
        EXPECT_EQ(SmiLoader::GetPath("a.smi", true), bundle);
        EXPECT_FALSE(SmiLoader::GetPath("", false));
    }
    GameConfiguration::Instance().mSubtitlesPath.clear();
}

}  // namespace
}  // namespace game
