#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "TempFolder.h"
#include "engine/platform/DiskFiles.h"
#include "game/services/SocialNetwork.h"
#include "game/services/SystemManager.h"

namespace game {
namespace {

struct Device : testing::Test, SocialNetwork {
    Device() {
        setenv("XDG_DATA_HOME", "/nowhere", 1);
        setenv("XDG_DATA_DIRS", ("/nowhere:" + folder.path).c_str(), 1);
        Set(this);
    }
    ~Device() override {
        Set(nullptr);
        unsetenv("XDG_DATA_HOME");
        unsetenv("XDG_DATA_DIRS");
    }
    void ShareByApp(const std::string& title, const std::string& message) override {
        shared = "app " + title + message;
    }
    void ShareByDialog(const std::string& message) override { shared = "dialog " + message; }
    void Install(const std::string& application) {
        files.Write(folder.path + "/applications/" + application + ".desktop", "[Desktop Entry]\n");
    }

    TempFolder folder;
    engine::DiskFiles files{{}};
    std::string shared;
};

TEST_F(Device, KnowsItsApplicationsByName) {
    Install("org.example.Paint");
    files.Write(folder.path + "/secret.desktop", "");
    EXPECT_TRUE(SystemManager::IsAppInstalled("org.example.Paint"));
    for (const char* other : {"org.example.Write", "", "..", "../secret", "/secret"}) {
        EXPECT_FALSE(SystemManager::IsAppInstalled(other)) << other;
    }
}

TEST_F(Device, SharesThroughTheServicesAppIfItIsThere) {
    SystemManager::ShareText("", "Come and play!");
    EXPECT_EQ(shared, "dialog Come and play!");
    Install("com.facebook.katana");
    SystemManager::ShareText("Hello. ", "Come and play!");
    EXPECT_EQ(shared, "app Hello. Come and play!");
}

}  // namespace
}  // namespace game
