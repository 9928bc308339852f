#include "game/services/SystemManager.h"

#include <filesystem>
#include <system_error>

#include "engine/platform/Files.h"

namespace game {
namespace {

constexpr std::uintmax_t kMegabyte = 1024 * 1024;

std::filesystem::space_info Space() {
    std::error_code error;  // what can't be told is reported as more than anybody has
    return std::filesystem::space(engine::Files::Get().GetFolders().persistent, error);
}

}  // namespace

std::int64_t SystemManager::GetTotalSpace() {
    return static_cast<std::int64_t>(Space().capacity / kMegabyte);
}

std::int64_t SystemManager::GetFreeSpace() {
    return static_cast<std::int64_t>(Space().available / kMegabyte);
}

}  // namespace game
