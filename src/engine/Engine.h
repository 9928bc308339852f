#pragma once

#include <memory>

#include "engine/core/Runtime.h"
#include "engine/platform/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/RenderSystem.h"

namespace engine {

// The window and its graphics device. One pair serves the whole process, even if the engine is closed and
// started again.
struct Screen {
    explicit Screen(const Window::Settings& settings)
        : window(Window::Open(settings)), graphics(GraphicsDevice::For(*window)) {}

    std::unique_ptr<Window> window;
    std::unique_ptr<GraphicsDevice> graphics;
};

// The engine as a program runs it:
//
//     engine::Screen screen({.title = "Figwick"});
//     engine::Engine engine;
//     …make the first scene…
//     engine.Run();
struct Engine {
    explicit Engine(Clock::Kind clock = Clock::Kind::Real, std::uint64_t seed = 0) : runtime(clock, seed) {
        Input::Get();  // reads the window's events from the first frame on
    }

    void Run() {
        while (!runtime.WantsToQuit()) runtime.RunFrame();
    }

    Runtime runtime;
    RenderSystem render{runtime};
};

}  // namespace engine
