#include "game/player/requests/SupportRequests.h"

#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "engine/platform/DeviceInfo.h"
#include "game/net/records/MailPackets.h"
#include "game/player/requests/TakeOver.h"
#include "game/services/SystemManager.h"

namespace game {
namespace {

constexpr std::int64_t kMegabyte = 1024 * 1024;

// What the player wrote, and what our support would ask next.
std::string CreateCSMessage(const std::string& content, const engine::DeviceInfo& device) {
    return engine::Format(
        "{0}\n\nSystemMemory : {1:n0}MB\nGraphicsMemory : {2:n0}MB\n"
        "ReservedMemory : {3:n0}MB / {4:n0}MB\nDisk : {5:n0}MB / {6:n0}MB\nGraphicsDevice : {7}\n",
        content, device.systemMemory / kMegabyte, device.graphicsMemory / kMegabyte,
        device.unusedMemory / kMegabyte, device.reservedMemory / kMegabyte, SystemManager::GetFreeSpace(),
        SystemManager::GetTotalSpace(), device.graphicsDevice);
}

}  // namespace

void RequestCustomerSatisfactionSend(int type, const std::string& content, std::string email,
                                     WebManager::OnAnswer onAnswer) {
    const RQCustomerSatisfactionBody letter{.type = static_cast<std::int16_t>(type),
                                            .request = CreateCSMessage(content, engine::DeviceInfo::Read()),
                                            .email = std::move(email)};
    WebManager::Get().Send(WebAPI::CS_REQUEST, letter, TakeOver(std::move(onAnswer)));
}

void RequestCustomerSatisfactionGuestSend(int type, const std::string& content, std::string email,
                                          WebManager::OnAnswer onAnswer) {
    const engine::DeviceInfo device = engine::DeviceInfo::Read();
    const engine::Runtime& runtime = engine::Runtime::Get();
    const RQCustomerSatisfactionGuestBody letter{.type = static_cast<std::int16_t>(type),
                                                 .request = CreateCSMessage(content, device),
                                                 .email = std::move(email),
                                                 .udid = SystemManager::DeviceID,
                                                 .os = device.operatingSystem,
                                                 .device = device.model,
                                                 .country = device.country,
                                                 .language = device.language,
                                                 .timeZone = runtime.clock.LocalZone().id,
                                                 .version = runtime.application.version};
    WebManager::Get().Send(WebAPI::CS_REQUEST_GUEST, letter, std::move(onAnswer));
}

}  // namespace game
