#include "game/ui/events/UIEventNightShiftPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/media/SoundManager.h"
#include "game/player/events/NightShiftEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventNightShiftPopup> kClass;

bool IsNightDone(const EventApiData* eventData) {
    return GetEventFirstArryValueList(eventData, NightShiftCell::kQuests).size() > 2;
}

}  // namespace

void UIEventNightShiftPopup::SetUI(const EventApiData& eventData) {
    mTable = GameTableManager::GetNullableData<EventNightShiftQuestTable>(eventData.last);
    for (int i = 0; i < static_cast<int>(mBlockCollectMission.size()); ++i) {
        mBlockCollectMission[i]->Object().SetActive(mTable != nullptr);
        if (!mTable) continue;
        mBlockCollectMission[i]->SetInfo(
            *mTable, i, GetEventValue(&eventData, {NightShiftCell::kProgress, i}),
            RewardStageOf(CanTakeReward(eventData, *mTable, i), IsQuestRewarded(eventData, *mTable, i)));
    }
    mCharAni->SetBool("reward", IsNightDone(&eventData));
    mGauge->SetInfo(GameTableManager::GetNightShiftTable(), GetEventValue(&eventData, NightShiftCell::kSteps),
                    [&eventData](const EventNightShiftTable& reward) {
                        return HasEventValue(&eventData, NightShiftCell::kRewards, reward.index);
                    });
}

void UIEventNightShiftPopup::OnClickQuestReward(int place) {
    constexpr int kOwlSound = 2023;
    if (IsClose() || !mTable) return;
    EventNightShiftQuestRewardMsg message;
    message.eventId = EventId();
    message.index = place;
    message.table = *mTable;
    const bool isTaken = MessageExtention::Send(message);
    if (isTaken && IsNightDone(EventData())) SoundManager::Instance()->PlaySound(kOwlSound);
    Refresh();
}

void UIEventNightShiftPopup::OnClickReward(int place) {
    if (IsClose()) return;
    EventNightShiftRewardMsg message;
    message.eventId = EventId();
    message.table = *GameTableManager::GetNightShiftTable()[place];
    MessageExtention::Send(message);
    Refresh();
}

}  // namespace game
