#include <gtest/gtest.h>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/TrailRenderer.h"

namespace engine {
namespace {

struct Particles : testing::Test {
    Particles() {
        runtime.AllowLeaps(false);
        device.keepsVertices = true;
        SceneObject::Create("camera").AddComponent<Camera>().orthographicSize = 200;
    }
    ParticleSystem& Add(SceneObject* parent = nullptr) {
        auto& system = SceneObject::Create("particles", parent).AddComponent<ParticleSystem>();
        system.sprites = {std::make_shared<Sprite>(Sprite{.size = {2, 2}, .trimmed = {0, 0, 2, 2}})};
        system.life = {0.5f, 0.5f};
        return system;
    }
    std::size_t CountAfter(float seconds) {
        runtime.RunFor(seconds);
        return device.quads;
    }

    RecordingDevice device;
    Runtime runtime;
    RenderSystem render{runtime};
    SceneObject& object = SceneObject::Create("parent");
};

TEST_F(Particles, AreBornAtTheirRateAndFadeOutAfterTheStop) {
    ParticleSystem& system = Add();
    system.burst = 5;
    system.rate = 100;
    system.loops = true;
    system.duration = 10;
    EXPECT_NEAR(CountAfter(0.25f), 30, 3);
    EXPECT_NEAR(CountAfter(1), 50, 3);
    runtime.clock.SetTimeScale(0);
    EXPECT_NEAR(CountAfter(1), 50, 3);
    runtime.clock.SetTimeScale(1);
    system.Stop();
    EXPECT_NEAR(CountAfter(0.25f), 25, 3);
    EXPECT_EQ(CountAfter(0.3f), 0u);
    system.Restart();
    EXPECT_GE(CountAfter(0.02f), 5u);
    system.Object().SetActive(false);
    EXPECT_EQ(CountAfter(0.02f), 0u);
}

TEST_F(Particles, StayBehindOrComeAlong) {
    for (const bool staysBehind : {false, true}) {
        ParticleSystem& system = Add(&object);
        system.burst = 1;
        system.staysBehind = staysBehind;
        object.SetPosition({1, 0, 0});
        runtime.RunFrame();
        object.SetPosition({5, 0, 0});
        runtime.RunFrame();
        const float middle = (device.vertices[0].position.x + device.vertices[3].position.x) / 2;
        EXPECT_FLOAT_EQ(middle, staysBehind ? 1 : 5);
        system.Object().DestroyNow();
    }
}

TEST_F(Particles, TrailsCoverTheWayOfTheLastMoments) {
    auto& trail = object.AddComponent<TrailRenderer>();
    trail.time = 0.1f;
    trail.width = trail.endWidth = 2;
    for (int x = 0; x <= 60; ++x) {
        object.SetPosition({static_cast<float>(x), 0, 0});
        runtime.RunFrame();
    }
    EXPECT_NEAR(trail.WorldBounds().x, 54, 1.1f);  // 6 frames ago
    EXPECT_FLOAT_EQ(trail.WorldBounds().x + trail.WorldBounds().width, 60);
    EXPECT_FLOAT_EQ(device.vertices[0].position.y, -1);
    EXPECT_FLOAT_EQ(device.vertices[2].position.y, 1);
    trail.Clear();
    runtime.RunFrame();
    EXPECT_EQ(device.quads, 0u);
}

}  // namespace
}  // namespace engine
