#pragma once

#include <cstdint>
#include <string>

namespace game {

// What the device says of itself.
class SystemManager {
  public:
    static inline std::string DeviceID;  // its unique identifier, set by the start of the game

    // Where the game keeps its data, in megabytes. A device that doesn't tell has more than anybody asks for.
    static std::int64_t GetTotalSpace();
    static std::int64_t GetFreeSpace();
};

}  // namespace game
