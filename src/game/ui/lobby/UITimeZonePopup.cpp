#include "game/ui/lobby/UITimeZonePopup.h"

#include <cstdlib>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "game/net/records/RSCallBackData.h"
#include "game/player/CachingManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/common/UIWindowDialogCommon.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<UITimeZonePopup> kClass;

constexpr int kEveryFewDays = 1000115, kIsThere = 1000117;

std::string Rule() {
    return GameTableManager::GetText(kEveryFewDays, GameTableManager::ContentsConf()->timezoneChange);
}

}  // namespace

void UITimeZonePopup::SetInfo(Info data) {
    const TimeManager& time = *TimeManager::Instance();
    const engine::Clock::Zone device = engine::Runtime::Get().clock.LocalZone();
    mChangeTimeZone = device.id;
    mCurrentTimezone->text = time.GetTimeZoneId();
    mCurrentAddTime->text = longConvertTextTime(time.GetTimeGap());
    mChangeTimezone->text = device.id;
    mChangeAddTime->text = longConvertTextTime(device.utcOffset);
    mDescription->text = Rule();
    UIBasePopup::SetInfo(std::move(data));
}

std::string UITimeZonePopup::longConvertTextTime(std::int64_t seconds) {
    const std::int64_t minutes = std::abs(seconds) / 60;
    const char* sign = seconds > 0 ? "+" : seconds < 0 ? "-" : "";
    return engine::Format("{0}{1:d2}:{2:d2}", sign, minutes / 60, minutes % 60);
}

void UITimeZonePopup::OnChangeTimeZone() {
    if (IsClose()) return;
    if (mChangeTimeZone.find(TimeManager::Instance()->GetTimeZoneId()) != std::string::npos)
        return Say(kIsThere);
    TimeManager::Instance()->SetTimeZone(
        mChangeTimeZone, [changed = WhileOpen([this] { OnChanged(); })](const RSCallBackData&) {
            CachingManager::ExpireDataInitialize();
            changed();
        });
    CachingManager::DirtyCaching();
}

void UITimeZonePopup::OnChanged() {
    SetInActiveCallBack(
        [] { UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, Rule(), {}); });
    Close();
}

}  // namespace game
