#include <benchmark/benchmark.h>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {
namespace {

// 10,000 sprites from one atlas, all moved and turned in every frame.
void MovingSprites(benchmark::State& state) {
    constexpr int kSprites = 10'000;
    RecordingDevice device;
    Runtime runtime;
    RenderSystem render(runtime);
    SceneObject::Create("camera").AddComponent<Camera>();
    const auto texture = std::make_shared<Texture>(Image::Filled(1, 1, 0xFFFFFFFF));
    std::vector<SpriteRef> atlas;
    for (int i = 0; i < 16; ++i) {
        const float x = static_cast<float>(i % 4) / 4, y = static_cast<float>(i / 4) / 4;
        atlas.push_back(std::make_shared<Sprite>(Sprite{.texture = texture,
                                                        .uv = {x, y, 0.25f, 0.25f},
                                                        .size = {110.5f, 110.5f},
                                                        .trimmed = {4, 6, 96, 98}}));
    }
    std::vector<SceneObject*> objects;
    for (int i = 0; i < kSprites; ++i) {
        SceneObject& object = SceneObject::Create("sprite");
        object.AddComponent<SpriteRenderer>().sprite = atlas[static_cast<std::size_t>(i) % atlas.size()];
        object.SetLocalScale({1 / 960.0f, 1 / 960.0f, 1});
        objects.push_back(&object);
    }

    float turn = 0;
    for (auto _ : state) {
        turn += 1;
        for (int i = 0; i < kSprites; ++i) {
            SceneObject& object = *objects[static_cast<std::size_t>(i)];
            const float phase = static_cast<float>(i) * 0.01f + turn * 0.02f;
            object.SetLocalPosition(
                {phase - std::floor(phase) - 0.5f, 0.0001f * static_cast<float>(i) - 0.5f, 0});
            object.SetLocalEuler({0, 0, turn + static_cast<float>(i)});
        }
        runtime.RunFrame();
    }
    state.counters["draw_calls"] = static_cast<double>(device.drawCalls);
    state.counters["quads"] = static_cast<double>(device.quads);
}
BENCHMARK(MovingSprites)->Name("render/10000_moving_sprites")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
