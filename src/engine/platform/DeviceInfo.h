#pragma once

#include <cstdint>
#include <string>

namespace engine {

// Facts about the device. Unknown values keep these defaults.
struct DeviceInfo {
    std::string operatingSystem;  // "Debian GNU/Linux 12 (bookworm)"
    std::string model;
    std::string language = "en";
    std::string country = "EN";
    std::string graphicsDevice;
    // In bytes. Reserved is what the game has taken from the system; a part of that may be unused.
    std::int64_t systemMemory = 0, graphicsMemory = 0, reservedMemory = 0, unusedMemory = 0;

    static DeviceInfo Read();
};

}  // namespace engine
