#include "engine/platform/Window.h"

namespace engine {

std::unique_ptr<Window> Window::Open(const Settings& settings) {
    return std::make_unique<NullWindow>(
        Vector2{static_cast<float>(settings.width), static_cast<float>(settings.height)});
}

Vector2 ScreenSize() {
    return Window::Exists() ? Window::Get().PixelSize() : Vector2{1080, 1920};
}

}  // namespace engine
