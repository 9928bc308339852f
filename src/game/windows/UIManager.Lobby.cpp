// What greets the player in the lobby, one window after the other.

#include "game/windows/UIManager.h"

#include <memory>
#include <utility>

#include "engine/core/SceneObject.h"
#include "game/flow/LobbyHost.h"
#include "game/flow/StageHost.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIRewardPopUpData.h"
#include "game/foundation/LocalPrefs.h"
#include "game/net/GameAccountManager.h"
#include "game/player/Attendance.h"
#include "game/player/Profile.h"
#include "game/services/SystemManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIWindowDialogCommon.h"

namespace game {
namespace {

constexpr int kWelcomeBack = 1017002;
constexpr int kLeagueIsOpen = 1020009, kWhatTheLeagueIs = 1020010;
constexpr int kDeviceIsFull = 100001102;
constexpr const char* kLeaguePref = "PREFS_CHALLENGEMODE_START";  // 1: it has just opened, 2: he knows

}  // namespace

bool UIManager::OpenThen(std::string_view windowClass, Info param, SortingLayerType layer,
                         LayerInOrderType order, Step next) {
    engine::SceneObject* object = OpenModalWindow(windowClass, std::move(param), {}, layer, order);
    auto* window = object ? object->GetComponent<UIBaseWindow>() : nullptr;
    if (!window) return false;
    window->SetInActiveCallBack([this, next] { (this->*next)(); });
    return true;
}

void UIManager::LobbyEnterShowUI() {
    if (!CachingManager::IsInitialTutorialComplete()) return;
    AttendanceCache& attendance = CachingManager::GetAttendCache();
    if (attendance.giftItem > 0 && attendance.giftCount > 0) {
        auto gift = std::make_shared<UIRewardPopUpData>();
        gift->mRewards = {{.itemId = attendance.giftItem, .quantity = attendance.giftCount}};
        gift->mStringKey = kWelcomeBack;
        gift->mCloseCallback = [] { UIEvent::Invoke<EventGoodsChange>(); };
        CachingManager::GiftClear();
        if (OpenThen("UIRewardSinglePopUp", std::move(gift), SortingLayerType::Middle,
                     LayerInOrderType::Front, &UIManager::LobbyEnterCanShowAttendanceUI)) {
            return;
        }
    }
    UIUtils::DelayUnScaledTime(0.2f, [this] { LobbyEnterCanShowAttendanceUI(); });
}

void UIManager::LobbyEnterCanShowAttendanceUI() {
    const bool hasCome =
        CachingManager::GetAttendCache().lastRewardDate >= TimeManager::Instance()->DayExpire();
    if (hasCome) return ShowChallengeGuide();
    if (!OpenThen("UIWindowAttendance", {}, SortingLayerType::None, LayerInOrderType::None,
                  &UIManager::ShowNoticeBoard)) {
        ShowNoticeBoard();
    }
}

void UIManager::ShowNoticeBoard() {
    if (!GameAccountManager::Instance().IsLoggedIn() ||
        !OpenThen("UIBoardWindow", {}, SortingLayerType::None, LayerInOrderType::None,
                  &UIManager::ShowChallengeGuide)) {
        ShowChallengeGuide();
    }
}

void UIManager::ShowChallengeGuide() {
    if (LocalPrefs::GetIntFromKey(kLeaguePref, 0) != 1) return CheckShortageDisk();
    LocalPrefs::SetIntFromKey(kLeaguePref, 2);
    if (!UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, kLeagueIsOpen, kWhatTheLeagueIs,
                                    [this](DialogButtonClickType) { CheckShortageDisk(); })) {
        CheckShortageDisk();
    }
}

void UIManager::CheckShortageDisk() {
    const auto& settings = GameTableManager::ContentsConf();
    const bool isShort =
        std::exchange(mFirstCheckShortageDisk, false) && SystemManager::GetFreeSpace() < settings->checkDisk;
    if (!isShort ||
        !UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, kDeviceIsFull,
                                    [this](DialogButtonClickType) { LobbyCrashGameContinuePopup(); })) {
        LobbyCrashGameContinuePopup();
    }
}

void UIManager::LobbyCrashGameContinuePopup() {
    if (StageHost::Get().HasInterruptedStage()) LobbyHost::Get().ShowCrashStageContinePopup();
}

}  // namespace game
