#include <gtest/gtest.h>

#include "engine/assets/MakeBundle.h"
#include "engine/core/Log.h"
#include "engine/platform/MemoryFiles.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/media/AniEvent.h"
#include "game/media/AutoKillPooled.h"
#include "game/media/EffectManager.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/SkillTables.h"

namespace game {
namespace {

constexpr int kBurst = 100, kGlow = 101, kUnknown = 102, kSkill = 7;

class Effects : public testing::Test {
  protected:
    Effects() {
        EXPECT_TRUE(files.Write(
            "built-in/assetbundles/effects",
            engine::MakeBundle("effects", {{"effects/prefabs/burst.prefab", R"({"name": "burst"})"},
                                           {"effects/prefabs/glow.prefab", R"({"name": "glow"})"},
                                           {"characters/fox.prefab", R"({"name": "fox"})"}})));
        AssetBundleManager::Instance()->LoadFileAssetBundle("effects");
        EffectTable burst{
            .lifeTime = 1, .bundle = 1, .index = kBurst, .poolCount = 3, .fxResource = "burst.prefab"};
        EffectTable glow{.bundle = 1, .index = kGlow, .fxResource = "glow.prefab"};
        GameTableManager::AddRows<EffectTable>(std::array{burst, glow});
        GameTableManager::AddRows<SkillDirectingTable>(
            std::array{SkillDirectingTable{.index = kSkill, .resourcePath = "fox.prefab"}});
    }

    engine::MemoryFiles files;
    engine::Runtime runtime;
    EffectManager& effects = *EffectManager::Instance();
};

TEST_F(Effects, GoBackToTheirPoolWhenTheirLifeEnds) {
    effects.AddPool(kBurst, nullptr);
    effects.AddPool(kGlow, nullptr);
    EXPECT_FALSE(effects.GetPool(kGlow)) << "its row wants none";
    EffectPool& pool = *effects.GetPool(kBurst);
    EXPECT_EQ(pool.GetPoolCount(), 3);
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(effects.GetPoolOrInstanceObject(kBurst));
    EXPECT_EQ(pool.Object().Children().size(), 5u);
    runtime.RunFor(0.9f);
    EXPECT_EQ(pool.GetPoolCount(), 0);
    runtime.RunFor(0.2f);
    EXPECT_EQ(pool.GetPoolCount(), 3);
    EXPECT_EQ(pool.Object().Children().size(), 3u);

    auto& life = *effects.GetPoolOrInstanceObject(kBurst)->GetComponent<AutoKillPooled>();
    runtime.RunFor(0.5f);
    life.SetOnUpdate(false);
    runtime.RunFor(5);
    EXPECT_EQ(pool.GetPoolCount(), 2) << "it doesn't count";
    life.SetOnUpdate(true);
    runtime.RunFor(0.4f);
    EXPECT_EQ(pool.GetPoolCount(), 2);
    runtime.RunFor(0.2f);
    EXPECT_EQ(pool.GetPoolCount(), 3);

    effects.GetPoolOrInstanceObject(kBurst);
    effects.EffectPoolReset();
    EXPECT_EQ(pool.GetPoolCount(), 3);
    effects.Clear();
    EXPECT_FALSE(effects.GetPool(kBurst));
}

TEST_F(Effects, CanHaveTheirPoolInATemplate) {
    const auto holder =
        engine::Template::Compile(R"({"name": "holder", "EffectObjectPool": {"mIndex": 100}})", "");
    auto& pool = *holder->Create().GetComponent<EffectObjectPool>();
    engine::SceneObject* effect = pool.GetObject();
    ASSERT_TRUE(effect);
    pool.ReturnObject(*effect);
    EXPECT_EQ(pool.GetPoolCount(), 1);
}

TEST_F(Effects, WithoutPoolAreMadeAnew) {
    engine::SceneObject& parent = engine::SceneObject::Create("parent");
    parent.SetLocalScale({2, 2, 2});
    const engine::Ref<engine::SceneObject> glow = effects.GetPoolOrInstanceObject(kGlow, &parent);
    const engine::Ref<engine::SceneObject> burst = effects.GetPoolOrInstanceObject(kBurst, &parent);
    EXPECT_FALSE(effects.GetPoolOrInstanceObject(kUnknown));
    runtime.RunFor(5);
    EXPECT_TRUE(glow) << "without a life time it stays";
    EXPECT_FALSE(burst);

    parent.AddComponent<AniEvent>().ShowEffectAttachParentScale(kGlow);
    EXPECT_EQ(parent.Children().back()->LocalScale(), (engine::Vector3{1, 1, 1}));
    const engine::SceneObject* skill = effects.CreateSkillEffectPrefab(kSkill, &parent);
    ASSERT_TRUE(skill);
    EXPECT_EQ(skill->Name(), "7");
    EXPECT_EQ(skill->LocalScale(), (engine::Vector3{0.5f, 0.5f, 0.5f}));
}

}  // namespace
}  // namespace game
