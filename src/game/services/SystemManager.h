#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Function.h"

namespace game {

// What the device says of itself.
class SystemManager {
  public:
    // Its unique identifier, which nobody else may know: the game server takes for this player who names it.
    static inline std::string DeviceID;
    // Drawn once and kept beside the saves. It stays empty where it can't be kept.
    static void FindDeviceID();

    // By which advertisers know the device. Empty unless the player lets them.
    static inline std::string AdvertisingID;
    static void FindAdvertisingID(engine::Callback onAllowed);  // asks; not called if he doesn't

    // Where the game keeps its data, in megabytes. A device that doesn't tell has more than anybody asks for.
    static std::int64_t GetTotalSpace();
    static std::int64_t GetFreeSpace();

    static bool IsAppInstalled(std::string_view packageId);
    // With friends elsewhere: through that service's app if it is installed, or through its dialog.
    static void ShareText(const std::string& title, const std::string& message);
};

}  // namespace game
