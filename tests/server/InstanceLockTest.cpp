#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "TempFolder.h"
#include "server/InstanceLock.h"

namespace server {
namespace {

constexpr std::chrono::milliseconds kShort{60};

struct InstanceLocks : testing::Test {
    InstanceLocks() { std::filesystem::create_directories(folder.path); }

    TempFolder folder;
    const std::string path = folder.path + "/town.db-address";
    std::string address;
};

TEST_F(InstanceLocks, TellTheSecondServerOfTheFirst) {
    InstanceLock first(path), second(path);
    ASSERT_TRUE(first.Take(address));
    first.Announce("http://first");
    EXPECT_FALSE(second.Take(address, kShort));
    EXPECT_EQ(address, "http://first");
}

TEST_F(InstanceLocks, DontSendAnybodyToAServerThatCrashed) {
    std::ofstream(path) << "http://crashed";
    InstanceLock first(path), second(path);
    ASSERT_TRUE(first.Take(address));
    EXPECT_FALSE(second.Take(address, kShort));
    EXPECT_EQ(address, "");
}

TEST_F(InstanceLocks, AreNotWaitedForWithoutEnd) {
    InstanceLock nowhere(folder.path + "/missing/town.db-address");
    EXPECT_FALSE(nowhere.Take(address, kShort));
    EXPECT_EQ(address, "");
}

}  // namespace
}  // namespace server
