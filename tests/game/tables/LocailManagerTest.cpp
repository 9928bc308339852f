#include "LogLines.h"
#include "engine/render/Font.h"
#include "game/tables/LocailManager.h"
#include "game/tables/TableHost.h"
#include "game/tables/TablesFixture.h"

namespace game {
namespace {

struct TestDevice : TableHost {
    TestDevice() { Set(this); }
    ~TestDevice() override { Set(nullptr); }
    std::string GetNativeLanaguage() override { return tag; }
    void SetApplicationLanguage(std::string_view code) override { told = code; }
    void LoadFileAssetBundle(std::string_view name) override { bundles += std::string(name) + " "; }
    std::shared_ptr<const engine::Font> LoadFont(std::string_view path) override {
        fonts += std::string(path) + " ";
        return nullptr;
    }
    void OnLanguageChanged() override { ++changes; }

    std::string tag = "en", told, bundles, fonts;
    int changes = 0;
};

struct Language : Tables {
    TestDevice device;
    LocailManager& language = LocailManager::Instance();
};

TEST_F(Language, FollowsTheDeviceUntilThePlayerChooses) {
    const std::map<std::string, std::string> codes{
        {"pt-BR", "pt"}, {"zh", "tw"},         {"zh-TW", "tw"}, {"zh-HK", "tw"}, {"zh-cn", "cn"},
        {"ko-KR", "kr"}, {"zh-Hans-CN", "cn"}, {"en-US", "en"}, {"ca", "en"},    {"", "en"},
        {"ja", "jp"},    {"TR-tr", "tr"},      {"de-AT", "de"}, {"id-ID", "en"}, {"İT", "it"}};
    LogLines log;
    for (const auto& [tag, code] : codes) {
        device.tag = tag;
        language.Initialize();
        EXPECT_EQ(language.GetCountryCode(), code) << tag;
        EXPECT_EQ(device.told, code) << tag;
        EXPECT_EQ(language.GetPrefsLanguageType(), SystemLanguage::Unknown) << "not stored";
    }
    device.tag = "pt-br";
    language.Initialize();
    EXPECT_EQ(static_cast<int>(language.GetLanguageCode()), 28);
    EXPECT_EQ(log.lines.back(), "not found prefs language type setting from native [Portuguese].");

    language.ChangeLanguage(SystemLanguage::Spanish, false);
    EXPECT_EQ(language.GetPrefsLanguageType(), SystemLanguage::Unknown);
    language.ChangeLanguage(SystemLanguage::Dutch, true);
    language.Initialize();
    EXPECT_EQ(language.GetCountryCode(), "nl");
    EXPECT_EQ(log.lines.back(), "found prefs language type [Dutch].");
}

TEST_F(Language, BringsItsFonts) {
    bundle["font.csv"] =
        "index,font_num,font_label,font\n13,number.font,title.font,text.font\n3,none,none,none\n";
    language.ChangeLanguage(SystemLanguage::Dutch, false);
    language.LoadResourceFont();
    EXPECT_EQ(device.bundles, "tables fonts ");
    EXPECT_EQ(device.fonts, "fonts/title.font fonts/text.font fonts/number.font ");
    EXPECT_EQ(device.changes, 1);

    language.ChangeLanguage(SystemLanguage::English, false);
    language.LoadFont(false);
    EXPECT_EQ(language.GetTitleFont() != nullptr, engine::Font::FromSystem("Roboto") != nullptr);
    EXPECT_EQ(device.changes, 1);

    language.ChangeLanguage(static_cast<SystemLanguage>(16), false);
    language.LoadFont(false);
    EXPECT_EQ(language.GetCountryCode(), "en");
    EXPECT_FALSE(language.GetTitleFont() || language.GetDecriptionFont() || language.GetNumberFont());
}

}  // namespace
}  // namespace game
