#include "game/ui/goods/UIErrorDialogs.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "game/net/GameAccountManager.h"
#include "game/net/WebManager.h"
#include "game/net/records/ResponseError.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UINavigation.h"
#include "game/windows/UIManager.h"
#include "game/windows/common/UINetworkErrorPopup.h"
#include "game/windows/common/UIWindowDialogCommon.h"

namespace game::UIUtils {
namespace {

using enum DialogButtonOptionType;

struct Saying {
    int code;
    int text;
    DialogButtonOptionType buttons = EdgeAndButtonOne;
};
constexpr Saying kSayings[] = {
    {1013, 100000130},
    {2003, 11000261},
    {2004, 11000262},
    {2005, 1008019},
    {2013, 1008019},
    {2019, 1008019},
    {2006, 11000264, ButtonOne},
    {2007, 11000265},
    {2008, 1008018, ButtonOne},
    {2009, 11000266, ButtonOne},
    {2010, 11000267},
    {2011, 1004028},
    {2012, 11000268},
    {2014, 11000269},
    {2020, 1008044},
    {3001, 11000270},
    {3007, 1200011},
    {3010, 1019036},
    {5000, 11000260},
    {5001, 11000271},
    {6000, 11000272},
    {6001, 11000273},
    {7000, 1009007},
    {8000, 11000274},
};

std::string WithCode(std::string_view text, int code) {
    return engine::Format("{0}[{1}]", text, code);
}

}  // namespace

bool WebErrPopup(int errCode, DialogAnswer callback, bool isSystemMsg) {
    const auto saying = std::ranges::find(kSayings, errCode, &Saying::code);
    const std::string text =
        saying == std::end(kSayings) ? std::string() : GameTableManager::GetText(saying->text);
    if (text.empty()) {
        if (callback) callback(DialogButtonClickType::Confirm);
        return false;
    }
    if (isSystemMsg) {
        UIWindowDialogCommon::SystemMessageOpen(saying->buttons, WithCode(text, errCode),
                                                std::move(callback));
    } else {
        UIWindowDialogCommon::Open(saying->buttons, WithCode(text, errCode), std::move(callback));
    }
    return true;
}

void ErrPopup(std::string msg, engine::Callback callback) {
    if (msg.empty()) {
        if (callback) callback();
        return;
    }
    UIWindowDialogCommon::Open(ButtonOne, std::move(msg),
                               [callback = std::move(callback)](DialogButtonClickType) {
                                   if (callback) callback();
                               });
}

bool LackErrorCheck(int errCode) {
    constexpr int kHearts = 11000255, kDiamonds = 11000258, kGold = 11000259;
    const auto sayAndGo = [](int text, void (*openShop)()) {
        UIWindowDialogCommon::Open(EdgeAndButtonOne, text, IfYes(openShop));
        return true;
    };
    switch (errCode) {
        case ResponseError::HEART_NOTENOUGH: return sayAndGo(kHearts, &CreateShopHeartUI);
        case ResponseError::DIAMOND_NOTENOUGH: return sayAndGo(kDiamonds, &CreateShopUI);
        case ResponseError::GOLD_NOTENOUGH: return sayAndGo(kGold, &CreateShopUI);
        default: return false;
    }
}

void StageErrorPopup(int code, DialogAnswer callback) {
    constexpr int kSomethingWentWrong = 100000144;
    if (LackErrorCheck(code)) return;
    switch (code) {
        case ResponseError::SESSION_WRONG: return;
        case ResponseError::STAGE_DONE:
        case ResponseError::MISSION_TIME_OVER: WebErrPopup(code, std::move(callback), false); return;
        default:
            UIWindowDialogCommon::Open(ButtonOne,
                                       WithCode(GameTableManager::GetText(kSomethingWentWrong), code),
                                       std::move(callback));
    }
}

void SpecialStageStartErrorPopup(int code) {
    code == ResponseError::NO_ANSWER ? ShowNetworkError(true) : StageErrorPopup(code, {});
}

void ShowNetworkError(bool onlyOne) {
    if (onlyOne) {
        UINetworkErrorPopup::OpenModal();
    } else {
        constexpr int kTitle = 100000099, kDescription = 100000094, kButton = 100000079;
        UINetworkErrorPopup::Open(kTitle, kDescription, kButton, {}, -1);
    }
}

bool CheckServer() {
    const bool canAsk = WebManager::Get().IsConnectInternet() && GameAccountManager::Instance().IsLoggedIn();
    if (!canAsk) ShowNetworkError(true);
    return canAsk;
}

bool CheckAnswer(int code) {
    const bool isAnswered = code != ResponseError::NO_ANSWER && code != ResponseError::SYSTEM_ERROR;
    const bool knowsWhy = UIManager::Instance().FindUIWindow<UIWindowDialogCommon>(true);
    if (!isAnswered && !knowsWhy) ShowNetworkError(true);
    return isAnswered;
}

}  // namespace game::UIUtils
