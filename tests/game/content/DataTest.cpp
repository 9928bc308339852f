#include <gtest/gtest.h>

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
    engine::DiskFiles files({FIGWICK_DATA, "", ""});
    engine::Runtime runtime;
    ResourcesManager::Instance().Initialize();
    AssetBundleManager& bundles = *AssetBundleManager::Instance();
    for (const std::string& name : files.List(FIGWICK_DATA "/assetbundles")) {
        if (name != "builtin") bundles.LoadFileAssetBundle(name);
    }
    std::string log;
    engine::SetLogListener([&](engine::LogLevel, std::string_view line) { log.append(line).append("\n"); });
    int count = 0;
    const auto load = [&](const std::string& path, auto&& loadAsset) {
        if (path.ends_with(".prefab")) count += loadAsset(path, engine::KindOf<engine::Template>()) != nullptr;
    };
    engine::Bundle& builtIn = *ResourcesManager::Instance().BuiltInBundle();
    for (const std::string& path : builtIn.AssetPaths()) {
        load(path, [&](const auto&... what) { return builtIn.Load(what...); });
    }
    for (const auto& [name, bundle] : bundles.Bundles()) {
        for (const std::string& path : bundle->AssetPaths()) {
            load(path, [&](const auto&... what) { return bundle->LoadAsset(what...); });
        }
    }
    engine::SetLogListener({});
    EXPECT_EQ(log, "");
    EXPECT_GT(count, 40);
}

}  // namespace
}  // namespace game
