#include "game/ui/goods/UINavigation.h"

#include <optional>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/flow/SceneHost.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIRewardPopUpData.h"
#include "game/net/GameAccountManager.h"
#include "game/net/WebManager.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/Profile.h"
#include "game/player/QuestManager.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/tables/TextTables.h"
#include "game/ui/framework/UICommonPopup.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIUtils.h"
#include "game/ui/framework/UIWindowDialogCommon.h"
#include "game/ui/framework/UIWindowDialogStageEventCacel.h"
#include "game/ui/framework/UIWindowToast.h"
#include "game/ui/goods/UIErrorDialogs.h"
#include "game/ui/goods/UIShopBuyPopup.h"

namespace game::UIUtils {
namespace {

constexpr int kBombBlock = 5140;

void Open(std::string_view windowClass) {
    WindowHost::Get().OpenModalWindow(windowClass);
}

void Say(int toast) {
    UIWindowToast::Open(GameTableManager::GetText(toast));
}

bool IsOnTop(std::string_view windowClass) {
    const UIBaseWindow* top = UIManager::Instance().GetTopUI();
    return top && top->GetClass().name == windowClass;
}

void CloseBuyPopup() {
    if (auto* popup = UIManager::Instance().FindUIWindow<UIShopBuyPopup>(true)) popup->InActive();
}

UIShopBuyPopup* OpenBuyPopup(const ShopTable& product) {
    auto* popup = UIManager::Instance().OpenModalWindow<UIShopBuyPopup>();
    if (popup) popup->SetData(product);
    return popup;
}

}  // namespace

// --- Links

void ShortcutsUI(std::string_view shortcutsName) {
    if (const auto number = engine::ReadNumber<int>(shortcutsName)) {
        return ShortcutsUI(static_cast<Shortcuts>(*number));
    }
    for (const auto& [name, value] : engine::EnumOf<Shortcuts>().members) {
        if (name == shortcutsName) ShortcutsUI(static_cast<Shortcuts>(value));
    }
}

void ShortcutsUI(Shortcuts shortcuts) {
    using enum Shortcuts;
    switch (shortcuts) {
        case SHOP_CHAR:
        case SHOP_GOLD:
        case SHOP_DIA:
        case SHOP_PACKAGE: return CreateShopUI();
        case SHOP_HEART: return CreateShopHeartUI();
        case FRIEND: return CreateFriendUI();
        case GACHA: return CreateGachaUI();
        case DAILYQUEST:
        case QUEST: return Open("UIWindowQuest");
        case MAIL:
            if (!WebManager::Get().IsConnectInternet()) return ShowNetworkError(true);
            return WebManager::Get().RequestMailList([](bool isHere) {
                if (isHere) CreateMailUI();
            });
        case BATTLEPASS: return CreateBattlePassUI();
        case ATTENDANCE: return CreateAttendanceUI();
        case STAGE: return UIEvent::Invoke<EventStageReady>();
        case RUN: return CreateEventUI("UIEventRunPopup", LimitedEvent::RUN);
        case BOOSTER: return CreateEventUI("UIEventBoosterPopup", LimitedEvent::BOOSTER);
        case BOMB: return CreateEventUI("UIEventBombPopup", LimitedEvent::BOMB);
        case BINGO: return CreateEventUI("UIEventBingoPopup", LimitedEvent::BINGO);
        case WAKE: return CreateEventUI("UIEventWakePopup", LimitedEvent::WAKE);
        case ROULETTE: return CreateEventUI("UIEventRoulettePopup", LimitedEvent::ROULETTE);
        case MARBLE: return CreateEventUI("UIEventMarblePopup", LimitedEvent::MARBLE);
        case FORTUNE: return CreateEventUI("UIEventFortunePopup", LimitedEvent::FORTUNE);
        case CAPSULE: return CreateEventUI("UIEventCapsulePopup", LimitedEvent::CAPSULE);
        case FLORIST: return CreateEventUI("UIEventFloristPopup", LimitedEvent::FLORIST);
        case MAGICPOT: return CreateEventUI("UIEventMagicpotPopup", LimitedEvent::MAGICPOT);
        case TREASURE: return CreateEventUI("UIEventTreasurePopup", LimitedEvent::TREASURE);
        case WAFFLE: return CreateEventUI("UIEventWafflePopup", LimitedEvent::WAFFLE);
        case NIGHTSHIFT: return CreateEventUI("UIEventNightShiftPopup", LimitedEvent::NIGHTSHIFT);
        default: return;
    }
}

// --- Shops

void CreateShopUI() {
    CloseBuyPopup();
    if (!CachingManager::IsInitialTutorialComplete()) return Say(1200035);
    if (InAppPurchaseManager::Get().IsInitializeComplete()) return CreateLobbyShopUI();
    if (!WebManager::Get().IsConnectInternet()) return ShowNetworkError(true);
    InAppPurchaseManager::Get().Initialize(
        [](bool isReady) { isReady ? CreateLobbyShopUI() : ShowNetworkError(true); });
}

void CreateLobbyShopUI() {
    if (IsOnTop("UIWindowShop")) return UIManager::Instance().GetTopUI()->SetInfo({});
    Open("UIWindowShop");
}

// Until there is a shop for hearts, the player is told when the next one comes.
void CreateShopHeartUI() {
    CloseBuyPopup();
    if (IsOnTop("UIWindowShopHeart") || WindowHost::Get().OpenModalWindow("UIWindowShopHeart")) return;
    CachingManager::UpdateHeartTime();
    UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, GameTableManager::GetText(1004013),
                               engine::Format("{0} {1}", GameTableManager::GetText(1004012),
                                              GetTimeStringAuto(CachingManager::GetHeartUpdateRemainTime())),
                               {});
}

void MoveShop(GoodsType type) {
    if (type == GoodsType::Heart) CreateShopHeartUI();
    if (type == GoodsType::Gold) CreateShopUI();
}

void CreateShopBuyPopup(const ShopTable& shopTable, InAppPurchaseManager::CallBack buyCallBack) {
    if (auto* popup = OpenBuyPopup(shopTable)) popup->SetWebServiceCallBack(std::move(buyCallBack));
}

void CreateShopBuyPopup(const ShopTable& shopTable, engine::Callback mCloseCallBack) {
    if (auto* popup = OpenBuyPopup(shopTable)) popup->SetSuccessCallBack(std::move(mCloseCallBack));
}

// --- Others

void CreateMailUI() {
    TimeManager::Instance()->GetRealServerTimeLong() == 0 ? IsLoginSceenMove() : Open("UIWindowMail");
}

void CreateFriendUI() {
    const auto isSignedIn = [] { return GameAccountManager::Instance().IsLoggedIn(); };
    if (!WebManager::Get().IsConnectInternet() || !isSignedIn()) return ShowNetworkError(true);
    WebManager::Get().RequestFriendAll(
        [isSignedIn](bool) { isSignedIn() ? Open("UIWindowFriend") : ShowNetworkError(); });
}

void CreateGachaUI() {
    Open("UIWindowGacha");
}
void CreateAttendanceUI() {
    Open("UIWindowAttendance");
}
void CreateBattlePassUI() {
    Open("UIWindowBattlePass");
}

void CreateTopWidgetUI(const std::vector<int>& switchData) {
    auto data = std::make_shared<UIWindowTopWidgetData>();
    data->mTopWidgetType = switchData;
    WindowHost::Get().OpenModalWindow("UIWindowTopWidget", std::move(data));
}

void CreateEventUI(std::string_view windowClass, LimitedEvent limitedEvent) {
    constexpr int kOver = 1019036;
    if (!CachingManager::IsInitialTutorialComplete()) return;
    if (CachingManager::IsOpenedEvent(limitedEvent) <= 0) return Say(kOver);
    Open(windowClass);
}

void ShowRewardPopup(const std::vector<RewardItem>& rewards) {
    if (rewards.empty()) return;
    auto data = std::make_shared<UIRewardPopUpData>();
    data->mRewards = rewards;
    WindowHost::Get().OpenModalWindow("UIRewardSinglePopUp", std::move(data));
}

void IsLoginSceenMove() {
    constexpr int kTitle = 100000099, kQuestion = 100001005, kNo = 100000079, kYes = 100000078;
    UICommonPopup::Open(kTitle, kQuestion,
                        [](int button) {
                            if (button == 1) SceneHost::Get().SendLoginScene();
                        },
                        {kNo, kYes});
}

// --- Leaving a stage

bool BoosterCheck(StageModeType mode, int stageIndex, DialogCallBack&& callBack) {
    return mode == StageModeType::Normal && stageIndex == CachingManager::GetBestStageNormal() &&
           BooosterCheck(std::move(callBack));
}

bool BooosterCheck(DialogCallBack&& callBack) {
    const EventApiData* event = CachingManager::GetOpenedEventData(LimitedEvent::BOOSTER);
    if (!event || event->last == 0) return false;
    return UIWindowDialogStageEventCacel::Open(
        engine::Format(GameTableManager::GetText(1019009), event->last), GameTableManager::GetText(1019011),
        GetBoosterSpriteName(event->last), 0, std::move(callBack));
}

bool BombCheck(DialogCallBack&& callBack) {
    const int count = QuestManager::Instance().GetBlockData(kBombBlock);
    if (count <= 0 || CachingManager::IsOpenedEvent(LimitedEvent::BOMB) <= 0) return false;
    return UIWindowDialogStageEventCacel::Open(GameTableManager::GetText(1019017),
                                               GameTableManager::GetText(1019016), "icon_event_bomb_01",
                                               count, std::move(callBack));
}

std::string_view GetBoosterSpriteName(int level) {
    switch (level) {
        case 1: return "icon_event_bomb_00";
        case 2: return "icon_event_bomb_03";
        case 3: return "icon_event_bomb_04";
        default: return {};
    }
}

}  // namespace game::UIUtils
