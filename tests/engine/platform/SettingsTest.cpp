#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/platform/Settings.h"

namespace engine {
namespace {

constexpr char kPath[] = "application/settings.json";

struct LastWriter : Component {
    DESCRIBE(LastWriter, Component)
    void OnDestroyed() override { Settings::Get().SetInt("last", 1); }
};

TEST(Settings, SaveThemselves) {
    Runtime runtime;
    MemoryFiles files;
    const auto isSaved = [&files](std::string_view text) {
        return files.Load(kPath).value_or("").find(text) != std::string::npos;
    };
    {
        Settings settings(files);
        settings.SetInt("whole", 1);
        EXPECT_FALSE(files.Exists(kPath));
        runtime.RunFor(1.1f);
        EXPECT_TRUE(isSaved("whole"));

        settings.SetString("paused", "");
        runtime.SetApplicationPaused(true);
        EXPECT_TRUE(isSaved("paused"));
        settings.DeleteKey("paused");
        settings.SetString("closed", "");
    }
    EXPECT_TRUE(isSaved("closed"));
    EXPECT_FALSE(isSaved("paused"));
}

TEST(Settings, TakeWhatTheLastHooksWrite) {
    MemoryFiles files;
    Settings settings(files);
    {
        Runtime runtime;
        SceneObject::Create("object").AddComponent<LastWriter>();
    }
    EXPECT_NE(files.Load(kPath).value_or("").find("last"), std::string::npos);
}

TEST(Services, CanBeReplaced) {
    auto files = std::make_unique<MemoryFiles>();
    files = std::make_unique<MemoryFiles>();  // the new one is there before the old one goes
    EXPECT_EQ(&Files::Get(), files.get());
    files = nullptr;
    EXPECT_FALSE(Service<Files>::Exists());
}

TEST(Settings, KeepTypesAndAnyText) {
    MemoryFiles files;
    const std::string odd = "한글 \"\\\n{0} \xFF";
    {
        Settings settings(files);
        settings.SetInt("i", -2147483648);
        settings.SetFloat("f", 1);
        settings.SetFloat("tenth", 0.1f);
        settings.SetString("s", "1");
        settings.SetString(odd, odd);
    }
    Settings settings(files);
    EXPECT_EQ(settings.GetInt("i"), -2147483648);
    EXPECT_EQ(settings.GetFloat("f"), 1);
    EXPECT_EQ(settings.GetFloat("tenth"), 0.1f);
    EXPECT_EQ(settings.GetString("s"), "1");
    EXPECT_EQ(settings.GetInt("s", 7), 7) << "a text is no number";
    const std::string readable = "한글 \"\\\n{0} \uFFFD";
    EXPECT_EQ(settings.GetString(readable), readable);
}

TEST(Settings, UnreadableFilesAreKeptAsideAndDefaultsGoOn) {
    for (const std::string_view broken : {"", "{\"a\": 1", "[1]", "\0\0\0\0"}) {
        MemoryFiles files;
        files.Write(kPath, broken);
        int errors = 0;
        SetLogListener([&errors](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
        {
            Settings settings(files);
            EXPECT_FALSE(settings.HasKey("a"));
            settings.SetInt("a", 2);
        }
        EXPECT_EQ(Settings(files).GetInt("a"), 2);
        SetLogListener(nullptr);
        EXPECT_EQ(errors, 1);
        EXPECT_EQ(files.Load(std::string(kPath) + ".unreadable"), broken);
    }
}

TEST(Settings, TryAgainAfterAFullDisk) {
    Runtime runtime;
    MemoryFiles files;
    Settings settings(files);
    files.FailWith({FileStatus::kDiskFull, "The disk is full"});
    std::string logged;
    SetLogListener([&logged](LogLevel, std::string_view text) { logged = text; });
    settings.SetInt("a", 1);
    settings.Save();
    EXPECT_EQ(logged, "Settings were not saved: The disk is full");
    SetLogListener(nullptr);

    files.FailWith({});
    runtime.RunFor(61);
    EXPECT_NE(files.Load(kPath)->find("\"a\": 1"), std::string::npos);
}

}  // namespace
}  // namespace engine
