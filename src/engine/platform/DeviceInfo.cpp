#include "engine/platform/DeviceInfo.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_cpuinfo.h>
#include <malloc.h>

#include <fstream>
#include <string_view>

#include "engine/core/Text.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {

constexpr std::int64_t kMegabyte = 1024 * 1024;

// The value behind a key such as NAME="Debian".
std::string FindValue(const char* path, std::string_view key) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(key)) continue;
        const std::string_view value = std::string_view(line).substr(key.size());
        return std::string(value.starts_with('"') ? value.substr(1, value.size() - 2) : value);
    }
    return {};
}

void ReadGraphics(DeviceInfo& info) {
    if (const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER)))
        info.graphicsDevice = name;
    constexpr GLenum kDedicatedKilobytes = 0x9047;  // only some drivers know it
    GLint kilobytes = 0;
    glGetIntegerv(kDedicatedKilobytes, &kilobytes);
    if (glGetError() == GL_NO_ERROR) info.graphicsMemory = std::int64_t{kilobytes} * 1024;
}

}  // namespace

DeviceInfo DeviceInfo::Read() {
    DeviceInfo info;
    info.operatingSystem = FindValue("/etc/os-release", "PRETTY_NAME=");
    info.model = FindValue("/sys/devices/virtual/dmi/id/product_name", "");
    info.systemMemory = SDL_GetSystemRAM() * kMegabyte;
    const struct mallinfo2 heap = mallinfo2();
    info.reservedMemory = static_cast<std::int64_t>(heap.arena + heap.hblkhd);
    info.unusedMemory = static_cast<std::int64_t>(heap.fordblks);
    if (!Window::Exists()) return info;

    const std::string tag = Window::Get().Language();  // "pt-BR", "zh-Hant-TW"
    const std::size_t region = tag.rfind('-');
    info.language = tag.substr(0, tag.find('-'));
    if (region != tag.npos && tag.size() - region == 3) info.country = tag.substr(region + 1);
    if (Window::Get().CanDraw()) ReadGraphics(info);
    return info;
}

}  // namespace engine
