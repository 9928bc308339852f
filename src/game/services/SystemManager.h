#pragma once

#include <cstdint>
#include <string>

namespace game {

// What the device says of itself.
class SystemManager {
  public:
    // Its unique identifier, which nobody else may know: the game server takes for this player who names it.
    static inline std::string DeviceID;
    // Drawn once and kept beside the saves. It stays empty where it can't be kept.
    static void FindDeviceID();

    // Where the game keeps its data, in megabytes. A device that doesn't tell has more than anybody asks for.
    static std::int64_t GetTotalSpace();
    static std::int64_t GetFreeSpace();
};

}  // namespace game
