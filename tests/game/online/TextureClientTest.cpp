#include <gtest/gtest.h>

#include "engine/platform/ScriptedHttp.h"
#include "game/net/GameConfiguration.h"
#include "game/net/WebStandIn.h"
#include "game/online/TextureClient.h"
#include "game/ui/GameWindows.h"

namespace game {
namespace {

std::string Picture(int width, int height) {
    std::vector<std::uint8_t> file;
    EXPECT_FALSE(engine::Image::Filled(width, height, 0x11223380).EncodePng(file));
    return {file.begin(), file.end()};
}

struct TexturesByName : GameWindows {
    TexturesByName() {
        GameConfiguration& configuration = GameConfiguration::Instance();
        configuration.mProductionURL = "https://pictures.example";
        configuration.mDomainInfo = DomainInfo{};
        configuration.mResource = "https://content.example";
        http.answer = [this](const engine::HttpRequest&) { return engine::HttpAnswer{200, sent}; };
    }
    ~TexturesByName() override { GameConfiguration::Instance() = {}; }

    // The width of the texture; 0: there is none, -1: no answer.
    int Ask(const std::string& name) {
        int width = -1;
        TextureHost::Get().RequestTextureURL(
            name, [&width](const engine::TextureRef& texture) { width = texture ? texture->Width() : 0; });
        runtime.RunFor(1);
        return width;
    }

    engine::ScriptedHttp http{runtime};
    WebStandIn web;
    TextureClient client;
    std::string sent = Picture(30, 20);
};

TEST_F(TexturesByName, AreFetchedOnceAndKept) {
    EXPECT_EQ(Ask("a.png"), 30);
    EXPECT_EQ(http.requests.back().url, "https://pictures.example/repo_production/img/a.png");
    web.isOnline = false;
    EXPECT_EQ(Ask("a.png"), 30);
    EXPECT_EQ(Ask("b.png"), 0);
    EXPECT_EQ(http.requests.size(), 1u);

    web.isOnline = true;
    const std::string kept = files.GetFolders().persistent + "/texture/a.png";
    ASSERT_TRUE(files.Exists(kept));
    files.Write(kept, "damaged");
    EXPECT_EQ(Ask("a.png"), 30);
    EXPECT_EQ(http.requests.size(), 2u);
    EXPECT_EQ(files.Load(kept), sent);
}

TEST_F(TexturesByName, OnlyPlainNamesReachTheDisk) {
    for (const char* name : {"../a.png", "b/a.png", "..", "b\\a.png"}) {
        EXPECT_EQ(Ask(name), 30) << name;
        EXPECT_EQ(Ask(name), 30) << name;
    }
    EXPECT_EQ(http.requests.size(), 8u);
    EXPECT_TRUE(files.List(files.GetFolders().persistent + "/texture").empty());
}

TEST_F(TexturesByName, WhatIsNoneIsNotKept) {
    for (const std::string& none : {Picture(8, 100), Picture(100, 8), std::string("<html>"), std::string()}) {
        sent = none;
        EXPECT_EQ(Ask("a.png"), 0);
    }
    EXPECT_FALSE(files.Exists(files.GetFolders().persistent + "/texture/a.png"));
}

}  // namespace
}  // namespace game
