#include <benchmark/benchmark.h>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/TextRenderer.h"

namespace engine {
namespace {

// 200 labels with outline and shadow; with the argument 1 each changes in every frame, as a running counter
// does.
void Labels(benchmark::State& state) {
    RecordingDevice device;
    Runtime runtime;
    RenderSystem render(runtime);
    SceneObject::Create("camera").AddComponent<Camera>();
    std::vector<TextRenderer*> labels;
    for (int i = 0; i < 200; ++i) {
        auto& label = SceneObject::Create("label").AddComponent<TextRenderer>();
        label.text = "Swap two fruits " + std::to_string(i);
        label.style = {.size = 36, .outline = 4, .shadow = 3};
        labels.push_back(&label);
    }
    const bool changes = state.range(0) != 0;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        if (changes) {
            for (TextRenderer* label : labels) label->text = "Swap two fruits " + std::to_string(frame);
        }
        runtime.RunFrame();
    }
    state.counters["draw_calls"] = static_cast<double>(device.drawCalls);
}
BENCHMARK(Labels)->Name("render/200_labels/changing")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
