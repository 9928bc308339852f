#include "game/ui/lobby/UIWindowTopWidget.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/flow/UIEvent.h"
#include "game/player/Goods.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowTopWidget> kClass;

constexpr int kFull = 1003012;

}  // namespace

void UIWindowTopWidget::OnCreated() {
    UIBaseWindow::OnCreated();
    UIEvent::AddEvent<EventGoodsChange, &UIWindowTopWidget::UpdateGoods>(*this);
}

void UIWindowTopWidget::SetInfo(Info data) {
    if (const auto* shown = As<UIWindowTopWidgetData>(data)) {
        for (std::size_t i = 0; i < mObjects.size(); ++i) {
            const bool isShown = i < shown->mTopWidgetType.size() && shown->mTopWidgetType[i] == 1;
            if (mObjects[i]) mObjects[i]->SetActive(isShown);
        }
    }
    UpdateGoods();
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowTopWidget::OnUpdate() {
    CachingManager::UpdateHeartTime();
    UpdateHearts();
}

void UIWindowTopWidget::UpdateGoods() {
    UpdateHearts();
    UIExtension::SetText(mGold.Get(), UIUtils::GetCountComma(CachingManager::GetGoldCount()));
    UIExtension::SetText(mStar.Get(), UIUtils::GetCountComma(CachingManager::GetGoodsPieceCount()));
}

// The number stands in the heart, the time beside it. Hearts that are all there, or never run out, say so.
void UIWindowTopWidget::UpdateHearts() {
    if (!GameTableManager::ContentsConf()) return;
    const std::int64_t left =
        CachingManager::GetHeartPeriodTime() - TimeManager::Instance()->GetCurrentServerTimeLong();
    const int next = CachingManager::GetHeartUpdateRemainTime();
    UIExtension::SetText(mHeartCountLabel.Get(),
                         left > 0 ? GameTableManager::GetText(kFull)
                                  : std::to_string(CachingManager::GetTotalHeartCount()));
    UIExtension::SetText(
        mTime.Get(), left > 0    ? UIUtils::GetTimeStringAuto(left)
                     : next == 0 ? GameTableManager::GetText(kFull)
                                 : UIUtils::GetTimeString(next, TimeStringType::LongTimePattern2));
}

void UIWindowTopWidget::OnHearts() {
    WindowHost::Get().OpenModalWindow("UIWindowShopHeart");
}

}  // namespace game
