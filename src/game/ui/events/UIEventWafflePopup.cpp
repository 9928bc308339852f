#include "game/ui/events/UIEventWafflePopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/media/SoundManager.h"
#include "game/player/events/WaffleEvent.h"
#include "game/windows/ShowCopies.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventWafflePopup> kClass;

}  // namespace

void UIEventWafflePopup::SetUI(const EventApiData& eventData) {
    const std::int64_t waffles = GetEventValue(&eventData, WaffleCell::kWaffles);
    mDestoryCount->text = UIUtils::GetCountComma(waffles);
    const RowList<EventWaffleGachaTable>& draws = GameTableManager::GetWaffleGachaTable();
    ShowCopies(mBlockCollectMission, draws.size());
    for (std::size_t i = 0; i < draws.size(); ++i) mBlockCollectMission[i]->SetInfo(*draws[i], waffles);
    mGauge->SetInfo(GameTableManager::GetWaffleTable(), GetEventValue(&eventData, WaffleCell::kDraws),
                    [&eventData](const EventWaffleTable& reward) {
                        return HasEventValue(&eventData, WaffleCell::kRewards, reward.index);
                    });
}

void UIEventWafflePopup::OnClickGachaReward(int index) {
    const auto draw = GameTableManager::GetNullableData<EventWaffleGachaTable>(index);
    if (IsClose() || mClickLock.IsLocked() || !draw) return;
    EventWaffleGachaMsg message;
    message.eventId = EventId();
    message.table = *draw;
    message.PlayGachaRewardAni = [this](int itemId, int count) {
        mClickLock.Lock();
        StartRoutine(ShowGachRewardAni(itemId, count));
    };
    MessageExtention::Send(message);
    Refresh();  // fewer waffles are left
}

engine::Routine UIEventWafflePopup::ShowGachRewardAni(int itemId, int count) {
    constexpr int kWaffleSound = 2022;
    constexpr float kSeconds = 1;
    mKitchenAni->Play("Bake");
    SoundManager::Instance()->PlaySound(kWaffleSound);
    co_await engine::RealSeconds(kSeconds);
    ShowEventReward(itemId, count);
    mClickLock.Unlock();
    Refresh();
}

void UIEventWafflePopup::OnClickReward(int place) {
    if (IsClose() || mClickLock.IsLocked()) return;
    EventWaffleRewardMsg message;
    message.eventId = EventId();
    message.table = *GameTableManager::GetWaffleTable()[place];
    MessageExtention::Send(message);
    Refresh();
}

}  // namespace game
