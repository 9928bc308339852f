#include <gtest/gtest.h>

#include <clocale>

#include "engine/core/DateTime.h"
#include "engine/core/Digest.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

using Strings = std::vector<std::string_view>;

TEST(Format, FillsWhatItCanAndLeavesTheRest) {
    const DateTime date = *DateTime::FromParts({2024, 2, 1, 7, 5, 9});
    const struct {
        std::string result, expected;
    } cases[] = {
        {Format("a {0}"), "a {0}"},
        {Format("{0} {1}{2} {0}", "sun", 'x', std::uint8_t{3}), "sun x3 sun"},
        {Format("{0} {1} {0", 1), "1 {1} {0"},
        {Format("{ {0} } {{0}} {} {x} {-1} {0:q} }", 5), "{ 5 } {5} {} {x} {-1} {0:q} }"},
        {Format("{0}", "{0}"), "{0}"},
        {Format("{99999999999999999999}{0:d999999999999}", 5), "{99999999999999999999}{0:d999999999999}"},
        {Format("{0:d2}:{1:D3}:{2:d2}", 7, -7, 123), "07:-007:123"},
        {Format("{0:d2}", 1.5), "{0:d2}"},
        {Format("{0:n0} {1:n0} {2:n0} {3:N1}", 1234567, -999, -1000, 1234.25),
         "1,234,567 -999 -1,000 1,234.3"},
        {Format("{0:X2}{1:X2}{2:x}", 255, 10, 171), "FF0Aab"},
        {Format("{0:0} {1:0} {2:0} {3:0}", 2.5, 59.94f, 999.5, -0.4), "3 60 1000 0"},
        {Format("{0:0.##} {1:0.##} {2:0.00#} {3:#,##0.##}", 1.0, 0.285, 2.0f, 12345.678),
         "1 0.29 2.00 12,345.68"},
        {Format("{0} {1} {2} {3}", 0.1f, 1e21, -2.5, true), "0.1 1000000000000000000000 -2.5 True"},
        {Format("{0:yyyyMMdd} {0:yyyy-MM-dd-HH:mm:ss}", date), "20240201 2024-02-01-07:05:09"},
        {Format("{0} {1}", std::uint64_t(-1), std::int64_t(1) << 63),
         "18446744073709551615 -9223372036854775808"},
    };
    for (const auto& [result, expected] : cases) EXPECT_EQ(result, expected);
}

// Formats and texts also come from servers, so none may crash the game.
TEST(Format, TakesAnyText) {
    Random random(1);
    const std::string letters = "{{{}}}0012:dDnNfXx#,.9ayMHs\xED\xA0\xF0\x9F ";
    for (int i = 0; i < 20'000; ++i) {
        std::string text;
        for (int length = random.Range(0, 16); length > 0; --length) text += random.Pick(letters);
        const std::string filled = Format(text, -12345.678, 255, *DateTime::FromParts({2024, 2, 1}));
        EXPECT_EQ(ToUtf16(filled), ToUtf16(ToUtf8(ToUtf16(filled))));
        EXPECT_EQ(ToLower(ToLower(filled)), ToLower(filled));
    }
}

TEST(Format, OnlyShownThousandsFollowThePlayersLanguage) {
    SetThousandsSeparator(".");
    EXPECT_EQ(Format("{0:n0} {1}", 1234567, 1234.5), "1.234.567 1234.5");
    SetThousandsSeparator(",");
}

// The device's language must not matter, whichever is set.
class AnyDevice : public testing::TestWithParam<const char*> {
  protected:
    void SetUp() override {
        if (!std::setlocale(LC_ALL, GetParam())) GTEST_SKIP() << GetParam() << " is not installed";
    }
    void TearDown() override { std::setlocale(LC_ALL, "C"); }
};
INSTANTIATE_TEST_SUITE_P(Languages, AnyDevice, testing::Values("C", "tr_TR.UTF-8", "de_DE.UTF-8"));

TEST_P(AnyDevice, ReadsAndWritesNumbersWithADecimalPoint) {
    EXPECT_EQ(ReadNumber<float>("0.35"), 0.35f);
    EXPECT_EQ(WriteNumber(0.35f), "0.35");
    EXPECT_EQ(Format("{0} {0:0.##}", 0.35), "0.35 0.35");
}

TEST_P(AnyDevice, LowersLettersAlike) {
    EXPECT_EQ(ToLower("ItemId INDEX"), "itemid index");
    EXPECT_TRUE(EqualsIgnoringCase("Index", "INDEX"));
}

TEST(ReadNumber, TakesWholeTextsOnly) {
    const struct {
        std::string_view text;
        std::optional<int> whole;
        std::optional<double> decimal;
    } cases[] = {
        {" 7 ", 7, 7.0},
        {"+7", 7, 7.0},
        {"-7", -7, -7.0},
        {"1.5", {}, 1.5},
        {"1,234.5", {}, 1234.5},
        {"1e3", {}, 1000.0},
        {"2147483648", {}, 2147483648.0},
        {"", {}, {}},
        {" ", {}, {}},
        {"12a", {}, {}},
        {"+-1", {}, {}},
        {"- 1", {}, {}},
        {"0x10", {}, {}},
        {"nan", {}, {}},
        {"inf", {}, {}},
        {"1.2.3", {}, {}},
        {"1.000,5", {}, {}},
        {"1e999", {}, {}},
    };
    for (const auto& [text, whole, decimal] : cases) {
        EXPECT_EQ(ReadNumber<int>(text), whole) << text;
        EXPECT_EQ(ReadNumber<double>(text), decimal) << text;
    }
    EXPECT_EQ(ReadNumber<std::uint8_t>("256"), std::nullopt);
    EXPECT_EQ(ReadNumber<std::uint32_t>("-1"), std::nullopt);
}

TEST(Text, LowersTheLettersOfAllLanguagesOfTheGame) {
    const struct {
        std::string_view text, lower;
    } cases[] = {
        {"ÄÖÜ×ß ÀÉÎÑØÞ", "äöü×ß àéîñøþ"},
        {"İIıŸ ŁŹŻĄĘŃ ŐŰ", "iiıÿ łźżąęń őű"},
        {"ŐĹĽŇŽſĸŉ", "őĺľňžſĸŉ"},
        {"ЖЁЯ ҐЄЇ", "жёя ґєї"},
        {"ΑΆΏΣΩ", "αάώσω"},
        {"한글 漢字 かな 😀", "한글 漢字 かな 😀"},
    };
    for (const auto& [text, lower] : cases) {
        EXPECT_EQ(ToLower(text), lower);
        EXPECT_EQ(ToLower(lower), lower);
        EXPECT_TRUE(EqualsIgnoringCase(text, lower));
    }
    EXPECT_FALSE(EqualsIgnoringCase("ab", "abc"));
}

TEST(Text, CountsUtf16UnitsAndReplacesWhatIsBroken) {
    const std::string text = "a한😀";
    EXPECT_EQ(CountUtf16(text), 4u);
    EXPECT_EQ(ToUtf16(text), u"a한😀");
    EXPECT_EQ(ToUtf8(u"a한😀"), text);
    EXPECT_EQ(NextLetter(text, 1), 4u);
    EXPECT_EQ(NextLetter(text, 8), 8u);

    // A lone byte, a cut off letter, an overlong slash, half a surrogate pair.
    for (const std::string_view broken :
         {"\x80", "\xED\x95", "\xC0\xAF", "\xED\xA0\x80", "\xF5\x80\x80\x80"}) {
        for (const char16_t unit : ToUtf16(broken)) EXPECT_EQ(unit, 0xFFFD);
        EXPECT_EQ(CountUtf16(broken), broken.size());
    }
    EXPECT_EQ(ToUtf8(std::u16string{u'a', 0xD83D, u'b'}), "a\uFFFDb");
}

TEST(Text, SplitsAndTrims) {
    EXPECT_EQ(Split("a,b;;c,", ",;"), (Strings{"a", "b", "", "c", ""}));
    EXPECT_EQ(Split("", ","), Strings{""});
    EXPECT_EQ(SplitLines("a\r\nb\rc\n\nd"), (Strings{"a", "b", "c", "", "d"}));
    EXPECT_EQ(SplitLines("a\n"), Strings{"a"});
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim("  "), "");
}

TEST(Text, DecodesFilesByTheirMarkFirst) {
    using namespace std::string_view_literals;
    EXPECT_EQ(DecodeText("caf\xC3\xA9", Encoding::Ascii), "caf??");
    EXPECT_EQ(DecodeText("caf\xC3\xA9"), "café");
    EXPECT_EQ(DecodeText("\xEF\xBB\xBF"
                         "caf\xC3\xA9",
                         Encoding::Ascii),
              "café");
    EXPECT_EQ(DecodeText("\xFF\xFE\xE9\0\x3D\xD8\x00\xDE"sv, Encoding::Ascii), "é😀");
    EXPECT_EQ(DecodeText("\xFE\xFF\0\xE9"sv), "é");
}

TEST(DateTime, KeepsTheCalendar) {
    const DateTime leapDay = *DateTime::FromParts({2024, 2, 29, 23, 59, 59});
    EXPECT_EQ(leapDay.ToUnixMilliseconds(), 1709251199000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(1709251199000), leapDay);
    EXPECT_EQ(leapDay.AddSeconds(1).ToText("yyyyMMdd"), "20240301");
    EXPECT_EQ(leapDay.Date().ToText("HHmmss dd"), "000000 29");
    EXPECT_EQ(leapDay.DayOfWeek(), 4);
    EXPECT_EQ(DateTime{}.ToText("yyyy-MM-dd"), "0001-01-01");
    EXPECT_EQ(DateTime::FromParts({2023, 2, 29}), std::nullopt);
    EXPECT_EQ(DateTime::FromParts({2023, 1, 1, 24}), std::nullopt);
}

TEST(Digest, AgreesWithPublishedVectors) {
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    for (const auto& [plain, coded] : std::vector<std::pair<std::string, std::string>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}}) {
        EXPECT_EQ(ToBase64(plain), coded);
        EXPECT_EQ(FromBase64(coded), plain);
    }
    for (const std::string_view wrong : {"Zg", "Zg=", "Z@==", "===="})
        EXPECT_EQ(FromBase64(wrong), std::nullopt);
}

TEST(Log, GivesTextsOutExactly) {
    Runtime runtime;
    std::vector<std::pair<LogLevel, std::string>> lines;
    SetLogListener([&lines](LogLevel level, std::string_view text) { lines.emplace_back(level, text); });
    LogInfo("<color=red>{0} 100%s</color>");
    LogException("lost", &SceneObject::Create("Board"));
    SetLogListener(nullptr);
    EXPECT_EQ(lines,
              (std::vector<std::pair<LogLevel, std::string>>{{LogLevel::Info, "<color=red>{0} 100%s</color>"},
                                                             {LogLevel::Exception, "lost (Board)"}}));
}

}  // namespace
}  // namespace engine
