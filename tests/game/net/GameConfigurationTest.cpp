#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "game/net/GameConfiguration.h"

namespace game {
namespace {

struct GameConfigurationTest : testing::Test {
    GameConfigurationTest() {
        runtime.application.version = " 2.1.0";
        conf.mProductionURL = "https://a.example/";
        conf.mDevelopmentURL = "https://b.example";
        info.service = "https://game.example";
        info.resource = "https://c.example/all";
        info.versions = {{.version = ""},
                         {.isReview = 0, .version = "2.1.0 ", .resource = "https://c.example/2"}};
    }

    engine::Runtime runtime;
    GameConfiguration conf;
    DomainInfo info;
};

TEST_F(GameConfigurationTest, KnowsItsServers) {
    const std::pair<DomainType, const char*> cases[] = {{DomainType::Beta, "https://a.example/beta"},
                                                        {DomainType::Qa, "https://b.example/qa"},
                                                        {DomainType::Dev, "https://b.example/develop"}};
    for (const auto& [type, url] : cases) {
        conf.mConnectDomainType = type;
        EXPECT_EQ(conf.ServerInfoURL(), url);
    }
    conf.mConnectDomainType = DomainType::Production;
    EXPECT_EQ(conf.GetVersionTitle(), "V 2.1.0 (PRODUCTION)");
    EXPECT_TRUE(conf.SubtitlesPath().empty());
}

TEST_F(GameConfigurationTest, FindsTheContentOfItsVersion) {
    EXPECT_EQ(conf.GetPatchVersionUrl(), "");
    EXPECT_EQ(conf.GetResourcePatchUrl("img"), "");
    ASSERT_TRUE(conf.SetDomainAndVesionCheck(info));
    EXPECT_FALSE(conf.mAppReview);
    EXPECT_EQ(conf.HostURL(), "https://game.example");
    EXPECT_EQ(conf.GetAssetManifestUrl(), "https://c.example/2/aos/Android");
    EXPECT_EQ(conf.GetResourcePatchUrl("img"), "https://a.example/repo_production/img/");
    EXPECT_EQ(conf.GetVideoUrl(""), "https://c.example/all/video/version.txt");
    EXPECT_EQ(conf.GetVideoUrl("7"), "https://c.example/all/video/7/version.txt");

    info.versions.pop_back();
    EXPECT_FALSE(conf.SetDomainAndVesionCheck(info));
    EXPECT_EQ(conf.PatchURL(), "https://c.example/2");
}

TEST_F(GameConfigurationTest, TalksToNobodyWhoCanBeOverheard) {
    const std::pair<const char*, bool> cases[] = {{"http://game.example", false},
                                                  {"http://localhost:8080", true},
                                                  {"http://localhost.example", false},
                                                  {"http://127.0.0.1@evil.example", false}};
    for (const auto& [url, isAllowed] : cases) {
        info.service = url;
        conf.mConnectDomainType = DomainType::Dev;
        EXPECT_EQ(conf.SetDomainAndVesionCheck(info), isAllowed) << url;
        conf.mConnectDomainType = DomainType::Production;
        EXPECT_FALSE(conf.SetDomainAndVesionCheck(info)) << url;
        EXPECT_EQ(conf.HostURL(), "");
    }
}

}  // namespace
}  // namespace game
