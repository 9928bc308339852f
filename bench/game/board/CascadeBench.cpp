#include <benchmark/benchmark.h>

#include "DraftData.h"
#include "engine/Engine.h"
#include "engine/assets/AssetSource.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/DiskFiles.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SilentSound.h"
#include "engine/render/Camera.h"
#include "game/app/LevelPlayer.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleCamera.h"
#include "game/board/play/matches/PuzzleSuggest.h"
#include "game/stage/PlainStage.h"

namespace game {
namespace {

// Every level is an open board of 9 x 9; all else is the game's own.
class LargeLevels final : public engine::AssetSource {
  public:
    explicit LargeLevels(engine::AssetSource& game) : mGame(game) {}
    std::shared_ptr<void> FindAsset(std::string_view path, const engine::AssetKind& kind) override {
        if (path.starts_with("levels/")) return path.ends_with(".txt") ? mLevel : nullptr;
        return mGame.FindAsset(path, kind);
    }

  private:
    static std::string Text() {
        std::string text = "colors: blue, green, orange, purple, red\ngoal: 2000000000 points\nboard:\n";
        for (int row = 0; row < 9; ++row) text += ". . . . . . . . .\n";
        return text;
    }

    engine::AssetSource& mGame;
    std::shared_ptr<void> mLevel = std::make_shared<engine::TextAsset>(Text());
};

// The whole game at 60 frames a second while blocks burst and fall, up to what it hands to the graphics
// device.
void Cascade(benchmark::State& state) {
    engine::DiskFiles files({DraftData(), "", ""});
    engine::RecordingDevice device;
    engine::Engine engine(engine::Clock::Kind::Simulated, 1);
    engine::Runtime& runtime = engine.runtime;
    engine::Settings settings(runtime, files);
    engine::SilentSound sound(runtime.clock);
    runtime.AllowLeaps(false);
    auto& root = engine::SceneObject::Create("root");
    root.SetLocalScale(engine::Vector3{1, 1, 1} * (1.0f / 960));
    auto& camera = engine::SceneObject::Create("camera", &root);
    camera.AddComponent<engine::Camera>();
    camera.AddComponent<PuzzleCamera>();
    root.AddComponent<LevelPlayer>();
    runtime.RunFrame();
    const LargeLevels levels(engine::AssetSource::Get());
    runtime.RunFor(5);
    auto* stage = runtime.scenes.FindComponent<PlainStage>();
    if (!stage) return state.SkipWithError("there is no stage");

    std::size_t frames = 0, drawCalls = 0;
    for (auto _ : state) {
        PuzzleBoard& board = *stage->CurrentBoard();
        if (board.CurrentlyHandleInput() && !board.IsLevelRegening()) {
            state.PauseTiming();
            stage->SetLimit(30);
            const auto& swaps = board.CurrentSuggest()->PossibleColorSwaps();
            if (!swaps.empty()) board.SwapTiles(*swaps.front().tileB, *swaps.front().tileA);
            state.ResumeTiming();
        }
        runtime.RunFrame();
        ++frames;
        drawCalls += device.drawCalls;
    }
    state.counters["draw_calls"] = static_cast<double>(drawCalls) / static_cast<double>(frames);
    state.counters["quads"] = static_cast<double>(device.quads);
}
BENCHMARK(Cascade)->Name("render/cascading_9x9_board")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
