#include <gtest/gtest.h>

#include "engine/platform/MemoryFiles.h"
#include "engine/platform/Settings.h"
#include "game/foundation/LocalPrefs.h"

namespace game {
namespace {

struct LocalPrefsTest : testing::Test {
    engine::MemoryFiles files;
    engine::Settings settings{files};
};

TEST_F(LocalPrefsTest, TheFirstDefaultStays) {
    EXPECT_EQ(LocalPrefs::GetIntFromKey("i", 5), 5);
    EXPECT_EQ(LocalPrefs::GetIntFromKey("i", 7), 5);
    EXPECT_EQ(LocalPrefs::GetFloatFromKey("f", 0.5f), 0.5f);
    EXPECT_EQ(LocalPrefs::GetFloatFromKey("f", 1), 0.5f);
    EXPECT_EQ(LocalPrefs::GetStringFromKey("s"), "");
    EXPECT_TRUE(LocalPrefs::HasKey("s"));
    LocalPrefs::DeleteKey("i");
    EXPECT_EQ(LocalPrefs::GetIntFromKey("i", 7), 7);
}

TEST_F(LocalPrefsTest, ABoolIsTrueOnlyForOne) {
    EXPECT_TRUE(LocalPrefs::GetBoolFromKey("b", true));
    EXPECT_TRUE(LocalPrefs::GetBoolFromKey("b", false));
    EXPECT_EQ(settings.GetInt("b"), 1);
    LocalPrefs::SetIntFromKey("b", 2);
    EXPECT_FALSE(LocalPrefs::GetBoolFromKey("b", true));
}

TEST_F(LocalPrefsTest, LongNumbersAreTextsAndStoreNoDefault) {
    EXPECT_EQ(LocalPrefs::GetLongFromKey("l", 9), 9);
    EXPECT_FALSE(LocalPrefs::HasKey("l"));
    LocalPrefs::SetLongFromKey("l", -5'000'000'000);
    EXPECT_EQ(settings.GetString("l"), "-5000000000");
    EXPECT_EQ(LocalPrefs::GetLongFromKey("l", 9), -5'000'000'000);
    LocalPrefs::SetStringFromKey("l", "soon");
    EXPECT_EQ(LocalPrefs::GetLongFromKey("l", 9), 0);
    EXPECT_EQ(settings.GetString("l", "unset"), "");
    EXPECT_EQ(LocalPrefs::GetLongFromKey("l", 9), 0);
}

TEST_F(LocalPrefsTest, KeysAreBuilt) {
    EXPECT_EQ(LocalPrefs::GetKey("{0}_{1}", "PREFS_MAIL", 12), "PREFS_MAIL_12");
}

}  // namespace
}  // namespace game
