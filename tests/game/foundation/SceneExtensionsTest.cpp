#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/render/Layers.h"
#include "engine/render/SpriteRenderer.h"
#include "game/foundation/GameObjectExtensions.h"
#include "game/foundation/RenderExtensions.h"

namespace game {
namespace {

using engine::Material;
using engine::SceneObject;
using engine::SpriteRenderer;

struct SceneExtensions : testing::Test {
    SceneObject& Add(std::string name, SceneObject* parent) {
        return SceneObject::Create(std::move(name), parent);
    }

    engine::Runtime runtime;
    SceneObject& root = SceneObject::Create("root");
};

TEST_F(SceneExtensions, FindChildrenBeforeGrandchildrenThenDepthFirst) {
    SceneObject& a = Add("a", &root);
    SceneObject& deep = Add("x", &Add("b", &a));
    SceneObject& c = Add("c", &root);
    Add("x", &c);
    EXPECT_EQ(FindChildTransform(&root, "x", false), nullptr);
    EXPECT_EQ(FindChildTransform(&root, "x", true), &deep);
    EXPECT_EQ(FindChildTransform(&root, "a/b/x", false), &deep);
    SceneObject& near = Add("x", &root);
    EXPECT_EQ(FindChildTransform(&root, "x", true), &near);
    EXPECT_EQ(FindChildTransform(nullptr, "x", true), nullptr);
}

TEST_F(SceneExtensions, AnUndefinedLayerChangesNothingAndIsLogged) {
    std::string log;
    engine::SetLogListener([&log](engine::LogLevel, std::string_view line) { log += line; });
    SetLayer(&root, "PuzzleBlock", false);
    SetLayer(&root, "nowhere", true);
    engine::SetLogListener({});
    EXPECT_EQ(root.Layer(), engine::LayerNumber("PuzzleBlock"));
    EXPECT_NE(log.find("nowhere"), log.npos);
}

TEST_F(SceneExtensions, SpriteColorReachesActiveChildrenOnly) {
    const auto addSprite = [this](SceneObject* parent) {
        return &Add("sprite", parent).AddComponent<SpriteRenderer>();
    };
    root.AddComponent<SpriteRenderer>();
    SpriteRenderer* child = addSprite(&root);
    SpriteRenderer* grandchild = addSprite(&child->Object());
    SpriteRenderer* hidden = addSprite(&root);
    hidden->Object().SetActive(false);
    SetSpriteColor(&root, {1, 0, 0, 1});
    EXPECT_EQ(child->color, (engine::Color{1, 0, 0, 1}));
    for (SpriteRenderer* other : {root.GetComponent<SpriteRenderer>(), grandchild, hidden}) {
        EXPECT_EQ(other->color, engine::Color{});
    }
}

TEST_F(SceneExtensions, FadeInEndsAtTheAlphaThatWasThere) {
    auto& sprite = Add("sprite", &root).AddComponent<SpriteRenderer>();
    const auto shared = std::make_shared<Material>();
    const int id = engine::PropertyId("_Color");
    shared->SetColor(id, {1, 1, 1, 0.8f});
    sprite.materials = {shared};
    sprite.Object().SetActive(false);

    DOFadeIn(&root, 0.2f, 1, engine::Ease::Linear);
    const auto alpha = [&] { return sprite.materials.front()->GetColor(id).a; };
    EXPECT_FLOAT_EQ(alpha(), 0.2f);
    runtime.RunFor(0.5f);
    EXPECT_NEAR(alpha(), 0.5f, 0.02f);
    runtime.RunFor(0.6f);
    EXPECT_FLOAT_EQ(alpha(), 0.8f);
    EXPECT_FLOAT_EQ(shared->GetColor(id).a, 0.8f);  // others that share it don't fade
}

TEST_F(SceneExtensions, ShadersAreEqualByNameButNotToThemselves) {
    const engine::Shader& plain = engine::Shader::Plain();
    const engine::Shader copy = plain;
    EXPECT_TRUE(EqualShader(&plain, &copy));
    EXPECT_FALSE(EqualShader(&plain, &plain));
    EXPECT_FALSE(EqualShader(&plain, nullptr));
}

}  // namespace
}  // namespace game
