#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "bench/CpuTime.h"
#include "bench/game/board/WholeGame.h"
#include "engine/platform/MakeFilm.h"
#include "engine/platform/VideoPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"

namespace game {
namespace {

using engine::Image;

constexpr int kSeconds = 10;

// Plays a film of two seconds again and again. Every part of its picture moves.
engine::VideoPlayer& PlayFilm(int width, int height, int perSecond) {
    std::vector<Image> pictures(static_cast<std::size_t>(perSecond) * 2, Image::Filled(width, height, 0xFF));
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const int way = static_cast<int>(i) * 4;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                std::uint8_t* pixel = pictures[i].At(x, y);
                pixel[0] = static_cast<std::uint8_t>((x + way) / 40 * 50);
                pixel[1] = static_cast<std::uint8_t>((y + way) / 40 * 50);
            }
        }
    }
    auto& player = engine::SceneObject::Create("film").AddComponent<engine::VideoPlayer>();
    player.loops = true;
    player.SetFilm(std::make_shared<engine::FilmFile>(engine::MakeFilm(pictures, perSecond, false)));
    player.Play();
    return player;
}

// Measures the main thread's time for each picture of a film, up to its texture on the graphics device. The
// picture is drawn so small that the drawing itself costs nothing.
void Picture(benchmark::State& state) {
    const engine::Screen screen({.width = 64, .height = 64, .offscreen = true});
    engine::Engine engine;
    engine::SceneObject::Create("camera").AddComponent<engine::Camera>();
    engine::VideoPlayer& player =
        PlayFilm(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)), 60);
    auto picture = std::make_shared<engine::Sprite>();
    picture->texture = player.Picture();
    picture->size = {1, 1};
    picture->trimmed = {0, 0, 1, 1};
    player.Object().AddComponent<engine::SpriteRenderer>().sprite = picture;
    while (player.Picture()->Width() == 1) engine.runtime.RunFrame();

    std::vector<double> frames;
    for (auto _ : state) {
        const double start = CpuMilliseconds();
        engine.runtime.RunFrame();
        frames.push_back(CpuMilliseconds() - start);
        state.SetIterationTime(frames.back() / 1000);
    }
    std::ranges::sort(frames);
    state.counters["cpu_ms"] = frames[frames.size() / 2];
    state.counters["worst_ms"] = frames.back();
}
BENCHMARK(Picture)
    ->Name("films/picture")
    ->Args({560, 448})
    ->Args({1280, 720})
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(kSeconds * 60);

// A film beside a board that moves all the time, in real time: neither waits for the other.
void BesideABoard(benchmark::State& state) {
    constexpr int kPerSecond = 30;
    std::string level = "colors: blue, green, orange, purple, red\ngoal: 900000 red\nboard:\n";
    for (int y = 0; y < 9; ++y) level += ". . . . . . . . .\n";
    for (auto _ : state) {
        WholeGame game(level, engine::Clock::Kind::Real);
        if (!game.stage) return state.SkipWithError("there is no stage");
        const engine::TextureRef& picture = PlayFilm(1280, 720, kPerSecond).Picture();
        while (picture->Width() == 1) game.runtime.RunFrame();

        const engine::Nanoseconds start = game.runtime.clock.RealTime();
        int pictures = 0, frames = 0;
        while (game.runtime.clock.RealTime() - start < kSeconds * engine::kSecond) {
            game.Play();
            game.runtime.RunFrame();
            ++frames;
            pictures += !picture->ChangedRows().IsEmpty();
            picture->NoteUploaded();
        }
        state.counters["frames_per_second"] = static_cast<double>(frames) / kSeconds;
        state.counters["pictures_per_second"] = static_cast<double>(pictures) / kSeconds;
    }
}
BENCHMARK(BesideABoard)->Name("films/beside_a_board")->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace game
