#include "game/services/PushManager.h"

#include "game/foundation/LocalPrefs.h"

namespace game {
namespace {

constexpr const char* kManage = "PREFS_SETTING_PUSH_MANAGE";
constexpr const char* kNight = "PREFS_SETTING_PUSH_NIGHT";
constexpr const char* kHeartFull = "PREFS_SETTING_PUSH_HEART_FULL";

}  // namespace

bool PushManager::IsManage() {
    return LocalPrefs::GetBoolFromKey(kManage, true);
}
bool PushManager::IsNight() {
    return LocalPrefs::GetBoolFromKey(kNight, true);
}
bool PushManager::IsHeartFull() {
    return LocalPrefs::GetBoolFromKey(kHeartFull, true);
}

void PushManager::SetManage(bool isWanted) {
    if (!isWanted) {
        SetNight(false);
        SetHeartFull(false);
    }
    LocalPrefs::SetBoolFromKey(kManage, isWanted);
}
void PushManager::SetNight(bool isWanted) {
    LocalPrefs::SetBoolFromKey(kNight, isWanted);
}
void PushManager::SetHeartFull(bool isWanted) {
    LocalPrefs::SetBoolFromKey(kHeartFull, isWanted);
}

}  // namespace game
