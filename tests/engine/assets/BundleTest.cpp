#include <gtest/gtest.h>

#include "Rounds.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/MakeBundle.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

std::unique_ptr<Bundle> Open(std::string bytes, std::string_view name) {
    return Bundle::Open(std::make_unique<TextReader>(std::move(bytes)), name);
}

class Bundles : public testing::Test {
  protected:
    Bundles() {
        SetLogListener([this](LogLevel, std::string_view line) { log.emplace_back(line); });
    }
    ~Bundles() override { SetLogListener({}); }

    std::vector<std::string> log;
};

TEST_F(Bundles, FindAssetsByPathAndExactKind) {
    const auto bundle = Open(
        MakeBundle("tiles", {{"tables/block.csv", "index,name"}, {"tiles/red.prefab", R"({"name": "red"})"}}),
        "file");
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Name(), "tiles");
    EXPECT_EQ(bundle->AssetPaths(),
              (std::vector<std::string>{"assets/datas/tables/block.csv", "assets/datas/tiles/red.prefab"}));

    const auto table = bundle->Load<TextAsset>("Assets/Datas/Tables/Block.csv");
    ASSERT_TRUE(table);
    EXPECT_EQ(table->bytes, "index,name");
    EXPECT_EQ(bundle->Load<TextAsset>("assets/datas/tables/block.csv"), table);
    EXPECT_FALSE(bundle->Load<Template>("assets/datas/tables/block.csv"));
    EXPECT_FALSE(bundle->Load<TextAsset>("assets/datas/tables/../tables/block.csv"));
    EXPECT_EQ(bundle->Load<Template>("assets/datas/tiles/red.prefab")->Name(), "red");
    EXPECT_EQ(log, std::vector<std::string>{});

    bundle->UnloadUnused();
    EXPECT_EQ(bundle->Load<TextAsset>("assets/datas/tables/block.csv"), table);
    bundle->UnloadAll();
    EXPECT_NE(bundle->Load<TextAsset>("assets/datas/tables/block.csv"), table);
}

TEST_F(Bundles, AreRefusedWithOneLineThatNamesThem) {
    const std::string path = "assets/datas/a.txt";
    const auto list = [](const std::string& assets) {
        return R"({"name": "a", "assets": [)" + assets + "]}";
    };
    const std::string sound = MakeBundle("a", {{"a.txt", std::string(5000, 'a')}});
    const std::string cases[] = {
        "",
        "no zip",
        sound.substr(0, sound.size() / 2),
        sound.substr(10),
        MakeZip({{path, "a"}}),
        MakeZip({{"bundle.json", "{"}, {path, "a"}}),
        MakeZip({{"bundle.json", R"({"assets": []})"}}),
        MakeZip({{"bundle.json", list("\"assets/datas/b.txt\"")}, {path, "a"}}),
        MakeZip({{"bundle.json", list("\"../a.txt\"")}, {"../a.txt", "a"}}),
        MakeZip({{"bundle.json", list("\"assets/datas/A.txt\"")}, {"assets/datas/A.txt", "a"}}),
    };
    for (const std::string& bytes : cases) {
        log.clear();
        EXPECT_FALSE(Open(bytes, "cache/broken"));
        ASSERT_EQ(log.size(), 1u);
        EXPECT_TRUE(log[0].starts_with("Bundle \"cache/broken\" refused: ")) << log[0];
    }
}

// However a bundle was damaged, the game goes on: with the bundle, without it, or without some assets.
TEST_F(Bundles, SurviveAnyDamage) {
    const std::string sound = MakeBundle(
        "a", {{"a.prefab",
               R"({"name": "a", "children": [{"name": "b", "SpriteRenderer": {"color": "#FFFFFF"}}]})"},
              {"b.txt", std::string(300, 'b')}});
    Random random(7);
    int loaded = 0;
    for (int i = Rounds(3000); i > 0; --i) {
        std::string bytes = sound;
        for (int changes = random.Range(1, 4); changes > 0; --changes) {
            const auto at = static_cast<std::size_t>(random.Range(0, static_cast<int>(bytes.size())));
            bytes[at] = static_cast<char>(random.Range(0, 256));
        }
        const auto bundle = Open(bytes, "damaged");
        if (!bundle) continue;
        ++loaded;
        for (const std::string& path : bundle->AssetPaths()) {
            bundle->Load<Template>(path);
            bundle->Load<TextAsset>(path);
        }
    }
    EXPECT_GT(loaded, 0);
}

}  // namespace
}  // namespace engine
