#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/CoverScreen.h"
#include "engine/render/Layers.h"
#include "engine/render/Picking.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {
namespace {

TEST(Camera, TallScreensShowMoreAboveAndBelow) {
    NullWindow window({1080, 1920});
    Runtime runtime;
    auto& camera = SceneObject::Create("camera").AddComponent<Camera>();
    camera.keepsWidth = true;
    EXPECT_EQ(camera.ScreenToWorld({1080, 1920}), (Vector3{0.5625f, 1, 0}));

    window.Resize({1080, 2520});
    const Vector3 corner = camera.ScreenToWorld({1080, 2520});
    EXPECT_NEAR(corner.x, 0.5625f, 1e-5f);
    EXPECT_NEAR(corner.y, 1.3125f, 1e-5f);

    window.Resize({1536, 2048});  // a tablet shows more at the sides
    EXPECT_NEAR(camera.ScreenToWorld({1536, 2048}).x, 0.75f, 1e-5f);
}

TEST(Camera, BackgroundsCoverScreensOfAnyShape) {
    NullWindow window({1080, 1920});
    Runtime runtime;
    SceneObject::Create("camera").AddComponent<Camera>().keepsWidth = true;
    SceneObject& street = SceneObject::Create("street");
    auto& picture = street.AddComponent<SpriteRenderer>();
    picture.sprite = std::make_shared<Sprite>(Sprite{.size = {1.125f, 2.5f}});
    street.AddComponent<CoverScreen>();
    const struct {
        Vector2 screen, picture;
    } kCases[] = {
        {{1080, 1920}, {1.125f, 2.5f}}, {{1536, 2048}, {1.5f, 3.3333f}}, {{1080, 2520}, {1.18125f, 2.625f}}};
    for (const auto& [screen, size] : kCases) {
        window.Resize(screen);
        runtime.RunFrame();
        runtime.RunFrame();
        EXPECT_NEAR(picture.WorldBounds().width, size.x, 1e-3f) << screen.x;
        EXPECT_NEAR(picture.WorldBounds().height, size.y, 1e-3f) << screen.x;
    }
}

TEST(Picking, FindsBoxesOfOneLayerAsTheyStandNow) {
    NullWindow window({1080, 1920});
    Runtime runtime;
    SceneObject& eye = SceneObject::Create("camera");
    auto& camera = eye.AddComponent<Camera>();
    eye.SetLocalPosition({0.5f, 0, 0});
    const Vector2 centre{540, 960};

    SceneObject& block = SceneObject::Create("block");
    block.SetLayer(LayerNumber("PuzzleBlock"));
    auto& box = block.AddComponent<PickBox>();
    box.size = {0.2f, 0.1f};
    EXPECT_TRUE(Pick(camera, centre, LayerNumber("PuzzleBlock")).empty());
    block.SetPosition({0.42f, 0, 0});
    EXPECT_EQ(Pick(camera, centre, LayerNumber("PuzzleBlock")), std::vector{&box});
    EXPECT_TRUE(Pick(camera, centre, LayerNumber("PuzzleTile")).empty());
    block.SetLocalEuler({0, 0, 90});  // now it is narrow
    EXPECT_TRUE(Pick(camera, centre, LayerNumber("PuzzleBlock")).empty());
    block.SetLocalEuler({});
    block.SetLocalScale({0, 0, 0});
    EXPECT_TRUE(Pick(camera, centre, LayerNumber("PuzzleBlock")).empty());
    block.SetLocalScale({1, 1, 1});
    block.SetActive(false);
    EXPECT_TRUE(Pick(camera, centre, LayerNumber("PuzzleBlock")).empty());

    SceneObject& last = SceneObject::Create("last layer");
    last.SetLayer(31);
    auto& lastBox = last.AddComponent<PickBox>();
    EXPECT_EQ(Pick(camera, centre, LayerNumber("no such layer")), std::vector{&lastBox});
}

}  // namespace
}  // namespace engine
