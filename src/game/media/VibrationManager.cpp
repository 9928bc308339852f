#include "game/media/VibrationManager.h"

#include "game/foundation/LocalPrefs.h"

namespace game {
namespace {

constexpr std::string_view kVibrate = "PREFS_SETTING_VIBRATE_ON";

}  // namespace

void VibrationManager::OnCreated() {
    if (engine::Haptics::Exists()) engine::Haptics::Get().Prepare();
}

void VibrationManager::OnDisabled() {
    if (engine::Haptics::Exists()) engine::Haptics::Get().Release();
}

bool VibrationManager::IsVibrate() {
    return LocalPrefs::GetBoolFromKey(kVibrate, true);
}

void VibrationManager::SetVibrate(bool enable) {
    if (enable != IsVibrate()) LocalPrefs::SetBoolFromKey(kVibrate, enable);
}

void VibrationManager::Haptic(HapticTypes type, float delay) {
    if (!IsVibrate() || !engine::Haptics::Exists()) return;
    DelayAction(delay, [type] { engine::Haptics::Get().Play(type); });
}

void VibrationManager::Vibrate() {
    if (IsVibrate() && engine::Haptics::Exists()) engine::Haptics::Get().Vibrate();
}

}  // namespace game
