#include "game/ui/framework/UIResource.h"

#include <algorithm>

namespace game {
namespace {

struct Entry {
    int index;
    std::string_view windowClass;
};
// The tables and the windows' templates know them by these numbers and names.
constexpr Entry mCreateDataList[] = {
    // Common windows and account popups
    {10000, "UIWindowFade"},
    {10001, "UIWindowDialogCommon"},
    {10002, "UIWindowToast"},
    {10004, "UIAccountRecoverPopup"},
    {10005, "UIWindowToastLogin"},
    {10006, "UINetworkErrorPopup"},
    {10007, "UIAccountLoadChoicePopup"},
    {10008, "UIAccountLoadLinkPopup"},
    {10009, "UIAccountLoadCheckPopup"},
    {10010, "UILogOutPopup"},
    {10011, "UICommonPopupTwoButton"},
    {10012, "UICommonPopup"},
    {10013, "UIAccountLoadSavePopup"},
    {10014, "UIAccountLoadRelinkPopup"},
    {10015, "UIAccountLoadChangePopup"},
    // Start, login and loading
    {20000, "UIWindowSplash"},
    {20001, "UIWindowLogin"},
    {20003, "UIWindowLoading"},
    {20004, "UIWindowDialogUpdate"},
    {20005, "UIWindowSceneLoading"},
    {20006, "UIWindowGameTesterLogin"},
    {20008, "UITermsOfServicePopup"},
    // Lobby, meta game and events
    {30000, "UIOptionPopup"},
    {30001, "UIWindowTopWidget"},
    {30003, "UIWindowLobby"},
    {30006, "UIWindowMail"},
    {30007, "UIWindowQuest"},
    {30008, "UIWindowShop"},
    {30009, "UIWindowShopHeart"},
    {30010, "UIWindowGacha"},
    {30011, "UIWindowGachaResult"},
    {30012, "UIWindowAttendance"},
    {30013, "UIWindowStageReady"},
    {30014, "UIWindowFriend"},
    {30015, "UIWindowStageChallenge"},
    {30016, "UIWindowStoryLobby"},
    {30017, "UIChallengeRewardPopUp"},
    {30018, "UIWebviewWindow"},
    {30019, "UIWindowLackPiece"},
    {30020, "UIBoardWindow"},
    {30022, "UIShopBuyPopup"},
    {30024, "UIRewardTallPopUp"},
    {30025, "UIRewardSinglePopUp"},
    {30027, "UINicknamePopup"},
    {30030, "UIWindowWithdraw"},
    {30031, "UIServiceCenterPopup"},
    {30032, "UIAssetInfoPopup"},
    {30033, "UIEventRunPopup"},
    {30034, "UIEventBoosterPopup"},
    {30035, "UIEventBombPopup"},
    {30036, "UIEventBingoPopup"},
    {30040, "UIWindowDialogStageEventCacel"},
    {30041, "UIWindowDialogAppraise"},
    {30042, "UIWindowDialogReview"},
    {30043, "UIGachaProbabilityPopup"},
    {30046, "UICouponPopup"},
    {30049, "UIWindowBattlePass"},
    {30050, "UITimeZonePopup"},
    {30051, "UIPackageItemExplainPopup"},
    {30055, "UIWindowLobbyUIOff"},
    {30056, "UIEventWakePopup"},
    {30057, "UIEventWakeRewardPopup"},
    {30058, "UIEventRewardPopup"},
    {30059, "UIEventRoulettePopup"},
    {30060, "UIEventRouletteTicketPopup"},
    {30061, "UIEventMarblePopup"},
    {30062, "UIEventMarbleDiceTicketPopup"},
    {30063, "UIEventFortunePopup"},
    {30064, "UIEventFortuneRewardPopup"},
    {30065, "UIEventCapsulePopup"},
    {30066, "UIEventCapsuleRewardPopup"},
    {30067, "UIEventFloristPopup"},
    {30068, "UIAdLoadingPopup"},
    {30069, "UIEventMagicpotPopup"},
    {30070, "UIEventMagicpotGachaWindow"},
    {30071, "UIEventTreasurePopup"},
    {30072, "UIEventWafflePopup"},
    {30073, "UIEventNightShiftPopup"},
    {30074, "UIWindowMenu"},
    {30075, "UIBoxRewardPopup"},
    {30076, "UITreasureRewardPopup"},
    {30077, "UIAccountConnectPopup"},
    // Profile, collection and shops
    {30200, "UIWindowStageReadyShop"},
    {30201, "UIWindowMyProfile"},
    {30202, "UIWindowMyProfileImage"},
    {30203, "UIWindowLobbyCollect"},
    {30204, "UIWindowCollect"},
    {30205, "UIWindowCollectionList"},
    {30206, "UIWindowShopAdRemove"},
    // Stage
    {40001, "UISkillCastingWindow"},
    {40002, "UISkillDirectingWindow"},
    {40003, "UIStageInputLock"},
    {40004, "UIStagePausePopup"},
    {40005, "UIMissionAlarmPopup"},
    {40006, "UIRegenLevelPopup"},
    {40007, "UIStageAwardPopup"},
    {40008, "UIMissionContinuePopup"},
    {40009, "UIWindowStageScreen"},
    {40010, "UIWindowGameResult"},
    {40011, "UIWindowStageText"},
    {40012, "UISkillTargetingWindow"},
    {40013, "UIStageEventBoosterPopup"},
    {40014, "UIStageSkillItemBoosterPopup"},
    {40015, "UITutorialList"},
    {40200, "UIWindowStageItemShop"},
    // Tutorial steps
    {50001, "TutorialStep1"},
    {50002, "TutorialStep2"},
    {50003, "TutorialStep3"},
    {50004, "TutorialStep4"},
    {50005, "TutorialStep5"},
    {50006, "TutorialStep6"},
    {50100, "TutorialInGame"},
};

}  // namespace

Row<iUIPrefab> UIResource::GetPrefabData(std::string_view windowClass) {
    const auto entry = std::ranges::find(mCreateDataList, windowClass, &Entry::windowClass);
    return entry == std::end(mCreateDataList) ? nullptr : GameTableManager::GetPrefabData(entry->index);
}

std::string_view UIResource::GetResourceType(int index) {
    const auto entry = std::ranges::find(mCreateDataList, index, &Entry::index);
    return entry == std::end(mCreateDataList) ? std::string_view() : entry->windowClass;
}

}  // namespace game
