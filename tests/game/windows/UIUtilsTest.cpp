#include <gtest/gtest.h>

#include "game/windows/UIUtils.h"

namespace game {
namespace {

TEST(UIUtils, WritesTimesAsClocksDo) {
    EXPECT_EQ(UIUtils::GetTimeStringAuto(3599), "59:59");
    EXPECT_EQ(UIUtils::GetTimeStringAuto(3600), "01:00:00");
    EXPECT_EQ(UIUtils::GetTimeString(3723, TimeStringType::LongTimePattern2), "62:03");
    EXPECT_EQ(UIUtils::GetTimeString(90061, TimeStringType::LongTimePattern4), "1D 01:01:01");
    EXPECT_EQ(UIUtils::GetRemainTimeChallenge(3661), "01:01");
}

TEST(UIUtils, ReadsDatesThatThereAre) {
    EXPECT_EQ(UIUtils::DateConvertIntTime(UIUtils::GetDateTimeFromIntDate(20240229)), 20240229);
    EXPECT_EQ(UIUtils::GetDateTimeFromIntDate(20230230).ticks, 0);
    EXPECT_EQ(UIUtils::GetUnixTimestamp(UIUtils::GetUnixTime(1700000000)), 1700000000);
    EXPECT_EQ(UIUtils::GetDayOfWeek(0), 7);
    EXPECT_EQ(UIUtils::GetDayOfWeek(8), 1);
}

TEST(UIUtils, StretchesInOneDirectionOnly) {
    EXPECT_EQ(UIUtils::GetStretchValue(1080, 1920), engine::Vector2(0, 0));
    EXPECT_NEAR(UIUtils::GetStretchValue(1080, 2120).y, 100, 0.01);
    EXPECT_EQ(UIUtils::GetStretchValue(1080, 2120).x, 0);
    EXPECT_NEAR(UIUtils::GetStretchValue(1200, 1920).x, 60, 0.01);
}

TEST(UIUtils, EncodesAsFormsDo) {
    EXPECT_EQ(UIUtils::GetURLEncoding(""), "");
    EXPECT_EQ(UIUtils::GetURLEncoding("a b/"), "YStiJTJm");  // Base64 of a+b%2f
}

}  // namespace
}  // namespace game
