#pragma once

#include <string>

namespace game {

// What the device says of itself.
class SystemManager {
  public:
    static inline std::string DeviceID;  // its unique identifier, set by the start of the game
};

}  // namespace game
