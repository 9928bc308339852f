#include <gtest/gtest.h>

#include "DraftData.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/platform/DiskFiles.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"

namespace game {
namespace {

// Names of pictures, classes, fields and parts are texts in data/: here they meet the program.
TEST(Data, HasNoFaultInItsTemplates) {
    engine::DiskFiles files({DraftData(), "", ""});
    engine::Runtime runtime;
    ResourcesManager::Instance().Initialize();
    AssetBundleManager& bundles = *AssetBundleManager::Instance();
    for (const std::string& name : files.List(DraftData() + "/assetbundles")) {
        if (name != "builtin") bundles.LoadFileAssetBundle(name);
    }
    std::vector<std::string> paths = ResourcesManager::Instance().BuiltInBundle()->AssetPaths();
    for (const auto& [path, info] : bundles.Assets()) paths.push_back(path);

    std::string log;
    engine::SetLogListener([&](engine::LogLevel, std::string_view line) { log.append(line).append("\n"); });
    int count = 0;
    for (const std::string& path : paths) {
        if (!path.ends_with(".prefab")) continue;
        constexpr std::size_t kRootLength = std::string_view("assets/datas/").size();
        const auto prefab = engine::AssetSource::Get().Find<engine::Template>(path.substr(kRootLength));
        ASSERT_TRUE(prefab) << path;
        prefab->Create().Destroy();
        runtime.RunFrame();
        ++count;
    }
    engine::SetLogListener({});
    EXPECT_EQ(log, "");
    EXPECT_GT(count, 40);
}

}  // namespace
}  // namespace game
