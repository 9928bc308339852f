#include "game/services/SystemManager.h"

#include <filesystem>
#include <random>
#include <system_error>
#include <utility>

#include "engine/core/Digest.h"
#include "engine/core/Runtime.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "game/content/ResourceUtils.h"
#include "game/services/Tracking.h"

namespace game {
namespace {

constexpr std::uintmax_t kMegabyte = 1024 * 1024;

std::filesystem::space_info Space() {
    std::error_code error;  // what can't be told is reported as more than anybody has
    return std::filesystem::space(engine::Files::Get().GetFolders().persistent, error);
}

// 128 bits from the system, in hexadecimal.
std::string DrawIdentifier() {
    std::random_device random;
    std::string bytes(16, '\0');
    for (char& byte : bytes) byte = static_cast<char>(random());
    return engine::ToHex(bytes);
}

}  // namespace

void SystemManager::FindDeviceID() {
    engine::Files& files = engine::Files::Get();
    const std::string path = ResourceUtils::ToCacheAssetsPath("device.txt");
    DeviceID = engine::Trim(files.Load(path).value_or(""));
    if (!DeviceID.empty()) return;
    const std::string drawn = DrawIdentifier();
    if (files.Replace(path, drawn + "\n")) DeviceID = drawn;
}

void SystemManager::FindAdvertisingID(engine::Callback onAllowed) {
    Tracking::Get().RequestAdvertisingId(
        [onAllowed = std::move(onAllowed)](bool isAllowed, std::string advertisingId) mutable {
            if (!isAllowed) return;
            engine::Runtime::Get().mainThread.Post(
                [onAllowed = std::move(onAllowed), advertisingId = std::move(advertisingId)] {
                    AdvertisingID = advertisingId;
                    onAllowed();
                });
        });
}

std::int64_t SystemManager::GetTotalSpace() {
    return static_cast<std::int64_t>(Space().capacity / kMegabyte);
}

std::int64_t SystemManager::GetFreeSpace() {
    return static_cast<std::int64_t>(Space().available / kMegabyte);
}

}  // namespace game
