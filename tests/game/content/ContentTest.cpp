#include <gtest/gtest.h>

#include "engine/assets/MakeBundle.h"
#include "engine/assets/SpriteSheet.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/render/SpriteRenderer.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/FileUtils.h"
#include "game/content/ResourceUtils.h"
#include "game/content/ResourcesManager.h"
#include "game/content/SceneObjectFactory.h"

namespace game {
namespace {

using engine::MakeBundle;
using engine::Template;
using engine::TextAsset;

std::string MakePicture() {
    std::vector<std::uint8_t> file;
    EXPECT_FALSE(engine::Image::Filled(8, 4, 0xff0000ff).EncodePng(file));
    return {file.begin(), file.end()};
}

const std::string kSheet = R"({"texture": "block_sprite_collect_0.png", "sprites": [
    {"name": "block-red", "frame": [2, 0, 4, 4], "size": [110.5, 110.5], "trimmed": [10, 0, 90, 100]}]})";

class Content : public testing::Test {
  protected:
    Content() {
        engine::SetLogListener([this](engine::LogLevel, std::string_view line) { log.emplace_back(line); });
        AddBundle("builtin", {{"images/logo.png", MakePicture()},
                              {"ui/prefabs/indicator.prefab", R"({"name": "indicator"})"},
                              {"block_sprite_collect_0.png", MakePicture()},
                              {"block_sprite_collect_0.sheet", kSheet}});
        AddBundle("fonts", {{"fonts/a.txt", "font"}});
        AddBundle("tiles", {{"tiles/prefabs/red.prefab",
                             R"({"name": "red", "scale": 2, "SpriteRenderer": {"sprite": "block-red"}})"},
                            {"tables/a.csv", "first"}});
        AddBundle("tables", {{"tables/a.csv", "second"}, {"tables/b.csv", "b"}});
        ResourcesManager::Instance().Initialize();
    }
    ~Content() override { engine::SetLogListener({}); }

    void AddBundle(const std::string& name, const engine::ZipFiles& assets) {
        EXPECT_TRUE(files.Write(ResourceUtils::ToStreamingAssetsPath("assetbundles/" + name),
                                MakeBundle(name, assets)));
    }
    static std::string TextOf(std::string_view path) {
        const auto text = ResourcesManager::Load<TextAsset>(path, true);
        return text ? text->bytes : "none";
    }

    engine::MemoryFiles files;
    engine::Runtime runtime;
    std::vector<std::string> log;
};

TEST_F(Content, ComesOutOfTheFirstBundleThatListsIt) {
    AssetBundleManager& bundles = *AssetBundleManager::Instance();
    EXPECT_EQ(TextOf("tables/a.csv"), "none");
    for (const char* name : {"tiles", "tables", "fonts", "missing"}) bundles.LoadFileAssetBundle(name);
    EXPECT_EQ(TextOf("Tables/A.csv"), "first");
    EXPECT_EQ(TextOf("tables/b.csv"), "b");
    EXPECT_EQ(TextOf(""), "none");
    EXPECT_FALSE(ResourcesManager::Load<Template>("tables/b.csv", true));
    EXPECT_EQ(bundles.FindBundleName("Assets/Datas/tables/b.csv"), "tables");

    bundles.Release(true);
    EXPECT_EQ(TextOf("tables/b.csv"), "none");
    EXPECT_EQ(TextOf("fonts/a.txt"), "font");
    EXPECT_EQ(bundles.Bundles().size(), 1u);

    AddBundle("tables", {{"tables/b.csv", "newer"}});
    bundles.LoadFileAssetBundle("tables");
    EXPECT_EQ(TextOf("tables/b.csv"), "newer");
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(Content, BuiltInResourcesNeedNoExtension) {
    const auto indicator = ResourcesManager::LoadCache<Template>("ui/prefabs/indicator.prefab", false);
    ASSERT_TRUE(indicator);
    EXPECT_EQ(ResourcesManager::LoadCache<Template>("UI/Prefabs/Indicator", false), indicator);
    EXPECT_TRUE(ResourcesManager::Load<engine::Texture>("images/logo", false));
    EXPECT_EQ(log, std::vector<std::string>{});

    EXPECT_FALSE(ResourcesManager::Load<Template>("images/none", false));
    EXPECT_FALSE(ResourcesManager::LoadCache<Template>("images/none.prefab", false));
    EXPECT_EQ(log, std::vector<std::string>{"ResourcesManager.GetAsset() : [images/none] 리소스 로딩 에러!"});
}

TEST_F(Content, GivesTemplatesTheirPictures) {
    AssetBundleManager::Instance()->LoadFileAssetBundle("tiles");
    engine::SceneObject& board = engine::SceneObject::Create("board");
    const engine::SceneObject* red =
        SceneObjectFactory::CreateObject("tiles/prefabs/red.prefab", true, &board);
    ASSERT_TRUE(red);
    EXPECT_EQ(red->LocalScale(), (engine::Vector3{1, 1, 1}));
    const engine::SpriteRef sprite = ResourcesManager::Instance().GetBlockSprite("block-red");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(red->GetComponent<engine::SpriteRenderer>()->sprite, sprite);
    EXPECT_EQ(sprite->uv, (engine::Rect{0.25f, 0, 0.5f, 1}));
    EXPECT_EQ(sprite->trimmed, (engine::Rect{10, 10.5f, 90, 100}));
    EXPECT_EQ(SceneObjectFactory::CreateObject("tiles/prefabs/blue.prefab", true), nullptr);
}

TEST_F(Content, ThatNobodyUsesIsFreedBetweenScenes) {
    AssetBundleManager::Instance()->LoadFileAssetBundle("tiles");
    const auto used = ResourcesManager::LoadCache<Template>("tiles/prefabs/red.prefab", true);
    std::weak_ptr<TextAsset> unused = ResourcesManager::LoadCache<TextAsset>("tables/a.csv", true);
    EXPECT_FALSE(unused.expired());
    AssetBundleManager::Instance()->StartRoutine(ResourcesManager::UnloadUnusedSceneAssets());
    for (int i = 0; i < 4; ++i) runtime.RunFrame();
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(ResourcesManager::LoadCache<Template>("tiles/prefabs/red.prefab", true), used);
}

TEST_F(Content, ObjectsGoAtOnceOrHidden) {
    engine::Ref<engine::SceneObject> hidden = &engine::SceneObject::Create("hidden");
    SceneObjectFactory::DestroyObejct(hidden.Get());
    ASSERT_TRUE(hidden);
    EXPECT_FALSE(hidden->IsActive());
    runtime.RunFor(0.2f);
    EXPECT_FALSE(hidden);

    engine::Ref<engine::SceneObject> gone = &engine::SceneObject::Create("gone");
    SceneObjectFactory::DestroyObejct(gone.Get(), 0, false);
    EXPECT_FALSE(gone);
}

struct Task {
    std::string name;
    int count = 1;
    DESCRIBE(Task, engine::NoBase, name, count)
};
const engine::DescribedClasses<Task> kClasses;

TEST_F(Content, RecordsComeFromBundlesAndGoToFiles) {
    EXPECT_EQ(ResourceUtils::ToCacheAssetsPath(""), "persistent");
    EXPECT_EQ(ResourceUtils::GetLevelDataPath("101.json"), "levels/101.json");
    AddBundle("levels",
              {{"a.json", "\xEF\xBB\xBF{\"name\": \"ä\", \"count\": 3}"}, {"b.json", "{\"name\": 1}"}});
    AssetBundleManager::Instance()->LoadFileAssetBundle("levels");
    std::unique_ptr<Task> task;
    EXPECT_FALSE(FileUtils::LoadJsonFile("a.json", task));
    ASSERT_TRUE(task);
    EXPECT_EQ(task->name, "ä");
    EXPECT_TRUE(FileUtils::SaveJsonFile("persistent/task.json", *task));
    EXPECT_EQ(files.Load("persistent/task.json"), "{\n  \"name\": \"ä\",\n  \"count\": 3\n}\n");

    EXPECT_TRUE(FileUtils::LoadJsonFile("b.json", task));
    EXPECT_FALSE(task);
    EXPECT_FALSE(FileUtils::LoadJsonFile("none.json", task));
    EXPECT_FALSE(task);
}

}  // namespace
}  // namespace game
