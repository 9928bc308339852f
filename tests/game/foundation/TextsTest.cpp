#include <gtest/gtest.h>

#include <stdexcept>

#include "LogLines.h"
#include "engine/core/Runtime.h"
#include "game/foundation/DLogger.h"
#include "game/foundation/StringBuilderExtensions.h"
#include "game/foundation/StringExtensions.h"
#include "game/foundation/Text.h"

ENUM(TestFlag, None, One, Two, Four = 4)

namespace game {
namespace {

using Ints = std::vector<int>;
using Bytes = std::vector<std::uint8_t>;
using Lines = std::vector<std::string>;

TEST(DLogger, WritesItsMarks) {
    engine::Runtime runtime;
    runtime.clock.SetLocalZone({"Asia/Seoul", 9 * 3600});
    const std::string now = "2026-01-05-21:00:00";
    LogLines log;
    DLogger::Log("a {0}");
    DLogger::Log("a {0}", "x");
    DLogger::Warning("w");
    DLogger::Error("e");
    DLogger::TLog("t");
    DLogger::TError("t {0}", 1);
    DLogger::LogAssertion("never");
    DLogger::Assert(false, "never");
    DLogger::Exception(std::runtime_error("{0}"));
    EXPECT_EQ(log.lines,
              (Lines{"[DLogger] a {0}", "[DLogger] a x", "[DLogger] w", "[DLogger] <color=red>e</color>",
                     "[DLogger] <color=green>[" + now + "]</color> t",
                     "[DLogger] <color=red>[" + now + "]</color> t 1", "{0}"}));
    using enum engine::LogLevel;
    EXPECT_EQ(log.levels, (std::vector{Info, Info, Warning, Error, Info, Error, Exception}));
}

}  // namespace

// Outside the unnamed namespace, as only such functions have names at run time.
[[gnu::noinline, clang::disable_tail_calls]] Lines NameMyselfAndMyCaller() {
    return {DLogger::CurrnetFuncName(), DLogger::CallStackFuncName(), DLogger::GetCallStackTrace(1000)};
}
[[gnu::noinline, clang::disable_tail_calls]] Lines CallTheOneThatNamesItself() {
    return NameMyselfAndMyCaller();
}

namespace {

TEST(DLogger, NamesRunningFunctions) {
    EXPECT_EQ(CallTheOneThatNamesItself(),
              (Lines{"game::NameMyselfAndMyCaller", "game::CallTheOneThatNamesItself", ""}));
}

TEST(Text, SplitsLists) {
    EXPECT_EQ(Text::Split2Index("3,0,-2,x, 7 "), (Ints{3, 7}));
    EXPECT_EQ(Text::Split2Index("0,x"), std::nullopt);
    EXPECT_EQ(Text::Split2Index(""), std::nullopt);
    EXPECT_EQ(Text::Split2Int("3,0;-2,x,7", ",;"), (Ints{3, 0, -2, 7}));
    EXPECT_EQ(Text::Split2Int("x", ","), Ints{});
    EXPECT_EQ(Text::Split2Int("", ","), std::nullopt);
    EXPECT_EQ(Text::Split2Float("0.35|x|1", "|"), (std::vector<float>{0.35f, 1}));
    EXPECT_EQ(Text::Split2Str("a,,b", ","), (Lines{"a", "b"}));
    EXPECT_EQ(Text::Split2Str("", ","), std::nullopt);
}

TEST(Text, BuildsAndLowers) {
    EXPECT_EQ(Text::Format("{0}"), "{0}");
    EXPECT_EQ(Text::StringBuild("a", 1, "b", 0.5f), "a1b0.5");
    EXPECT_EQ(Text::StringBuild("a"), "a");
    EXPECT_EQ(Text::ToCamelCase("Hello"), "hello");
    EXPECT_EQ(Text::ToCamelCase("İnci"), "inci");
    EXPECT_EQ(Text::ToCamelCase("H"), "H");
    EXPECT_EQ(Text::ToCamelCase("É"), "É");
    EXPECT_EQ(Text::ToCamelCase(""), "");
}

TEST(StringExtensions, ReadNumbersAndLogWhatIsNone) {
    LogLines log;
    EXPECT_EQ(ToInt(""), -1);
    EXPECT_EQ(ToInt("0"), 0);
    EXPECT_EQ(ToInt(" 7 "), 7);
    EXPECT_EQ(ToUint("") + ToByte("") + ToLong("") + ToULong(""), 0u);
    EXPECT_EQ(ToFloat("") + ToDouble(""), 0);
    EXPECT_EQ(ToDouble("0.35"), 0.35);
    EXPECT_TRUE(log.lines.empty());

    EXPECT_EQ(ToInt("12a"), 0);
    EXPECT_EQ(ToUint("-1"), 0u);
    EXPECT_EQ(ToByte("256"), 0);
    EXPECT_EQ(ToLong("{0}"), 0);
    EXPECT_EQ(ToULong("x"), 0u);
    EXPECT_EQ(ToFloat("x"), 0);
    EXPECT_EQ(ToDouble("x"), 0);
    const auto line = [](std::string name, std::string text) {
        return "StringExtension." + name + "() : " + text + " Parsing Error!";
    };
    EXPECT_EQ(log.lines,
              (Lines{line("ToInt", "12a"), line("ToInt", "-1"), line("ToByte", "256"), line("ToLong", "{0}"),
                     line("ToULong", "x"), line("ToFloat", "x"), line("ToFloat", "x")}));
}

TEST(StringExtensions, ReadByteLists) {
    LogLines log;
    EXPECT_EQ(ToByteList("1,2,,3", ","), (Bytes{1, 2, 0, 3}));
    EXPECT_EQ(ToByteList(" 123 "), (Bytes{1, 2, 3}));
    EXPECT_EQ(ToByteList("", ","), Bytes{});
    EXPECT_TRUE(log.lines.empty());
    EXPECT_EQ(ToByteList("1a"), (Bytes{1, 0}));
    EXPECT_EQ(ToByteList("😀").size(), 2u) << "two UTF-16 units";
    EXPECT_EQ(log.lines.size(), 3u);
}

TEST(StringExtensions, CheckAndDecorateTexts) {
    EXPECT_TRUE(IsLowerEquals("Index", "iNDEX"));
    EXPECT_FALSE(IsLowerEquals("", ""));
    EXPECT_TRUE(IsAlphaNumeric("aZ09"));
    const struct {
        std::string_view text;
        bool isKorean;
    } cases[] = {{"a가힣9", true}, {"ㄱ", false}, {"é", false}, {"a b", false}, {"a\n", false}, {"", false}};
    for (const auto& [text, isKorean] : cases) {
        EXPECT_FALSE(IsAlphaNumeric(text)) << text;
        EXPECT_EQ(IsAlphaNumericKorean(text), isKorean) << text;
    }

    EXPECT_EQ(ToColorTag("{1}", {1, 0.5f, 0, 0.5f}), "<color=#FF7F00FF>{1}</color>");
    EXPECT_EQ(ToColorTag("", {}), "EmptyException");
    EXPECT_EQ(ToDisplayCamelCase("goldCoinBag"), "gold coin bag");
    EXPECT_EQ(ToDisplayCamelCase("GoldÉclair"), "Gold éclair");
    EXPECT_EQ(ToDisplayCamelCase(""), "");
    EXPECT_EQ(ToStringBuilder("a", "b", 1), "ab1");
    std::string builder = "x";
    Append(builder, Bytes{1, 20});
    EXPECT_EQ(builder, "x120");
}

TEST(StringExtensions, DecodeEscapes) {
    EXPECT_EQ(DecodeEscapeChars(R"(caf\u00e9 \uD83D\uDE00 \uzzzz \u00)"), R"(café 😀 \uzzzz \u00)");
}

TEST(StringExtensions, AddTheVersionToAnAddress) {
    engine::Runtime runtime;
    runtime.application.version = "1.2.0";
    EXPECT_EQ(GetApplicationVersionURL("https://a/b", "https://a/b"), "https://a/b?cversion=1.2.0");
    EXPECT_EQ(GetApplicationVersionURL("https://a/b", ""), "");
}

TEST(EnumUtil, ReadsNamesAndNumbers) {
    const struct {
        std::string_view text;
        std::optional<int> anyCase, exact;
    } cases[] = {
        {"Two", 2, 2}, {" two ", 2, {}}, {"One, Two", 3, 3},      {"one,TWO,Four", 7, {}},
        {"3", 3, 3},   {"-5", -5, -5},   {"Three", {}, {}},       {"One,", {}, {}},
        {"", {}, {}},  {" ", {}, {}},    {"99999999999", {}, {}},
    };
    const auto toFlag = [](std::optional<int> value) {
        return value ? std::optional(static_cast<TestFlag>(*value)) : std::nullopt;
    };
    for (const auto& [text, anyCase, exact] : cases) {
        EXPECT_EQ(EnumUtil::Parse<TestFlag>(text), toFlag(anyCase)) << text;
        EXPECT_EQ(EnumUtil::Parse<TestFlag>(text, false), toFlag(exact)) << text;
        EXPECT_EQ(ToEnum<TestFlag>(text), static_cast<TestFlag>(anyCase.value_or(0))) << text;
        TestFlag result = TestFlag::Four;
        EXPECT_EQ(EnumUtil::TryParse(text, result), anyCase.has_value()) << text;
        EXPECT_EQ(result, static_cast<TestFlag>(anyCase.value_or(0))) << text;
    }
    TestFlag result = TestFlag::One;
    EXPECT_FALSE(EnumUtil::TryParse(3, result));
    EXPECT_EQ(result, TestFlag::None);
    EXPECT_EQ(EnumUtil::Parse<TestFlag>(3), TestFlag::None);
    EXPECT_EQ(EnumUtil::Parse<TestFlag>(4), TestFlag::Four);
}

}  // namespace
}  // namespace game
