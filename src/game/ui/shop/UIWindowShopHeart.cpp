#include "game/ui/shop/UIWindowShopHeart.h"

#include <string>

#include "engine/core/DescribeClasses.h"
#include "game/player/Goods.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowShopHeart> kClass;

constexpr int kFull = 1003012, kNextIsComing = 1004012, kNone = 1004013, kAllThere = 1004014;
constexpr int kEndless = 1200042;

}  // namespace

void UIWindowShopHeart::OnUpdate() {
    const auto& settings = GameTableManager::ContentsConf();
    if (!settings) return;
    const std::int64_t endless =
        CachingManager::GetHeartPeriodTime() - TimeManager::Instance()->GetCurrentServerTimeLong();
    CachingManager::UpdateHeartTime();
    const int hearts = CachingManager::GetTotalHeartCount();
    const int next = CachingManager::GetHeartUpdateRemainTime();
    const int explain = endless > 0                    ? kEndless
                        : hearts <= 0                  ? kNone
                        : hearts < settings->heartMax  ? kNextIsComing
                                                       : kAllThere;
    UIExtension::SetText(mHeart.Get(), endless > 0 ? GameTableManager::GetText(kFull) : std::to_string(hearts));
    UIExtension::SetText(mHeartExplain.Get(), GameTableManager::GetText(explain));
    UIExtension::SetText(mTime.Get(),
                         endless > 0 ? UIUtils::GetTimeStringAuto(endless)
                         : next == 0 ? GameTableManager::GetText(kFull)
                                     : UIUtils::GetTimeString(next, TimeStringType::LongTimePattern2));
}

}  // namespace game
