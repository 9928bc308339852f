#include "game/ui/events/UIEventBingoPopup.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/LocalPrefs.h"
#include "game/media/SoundManager.h"
#include "game/player/QuestManager.h"
#include "game/player/events/BingoEvent.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventBingoPopup> kClass;

}  // namespace

void UIEventBingoPopup::SetUI(const EventApiData& eventData) {
    const auto* rewards = GameTableManager::GetBingoRewardTable(GetEventValue(&eventData, BingoCell::kGroup));
    if (!rewards || QuestManager::Instance().GetBingoQuest().empty()) return OnClose();
    mRewardTable = *rewards;
    for (std::size_t i = 0; i < mQuestList.size(); ++i) mQuestList[i]->SetInfo(static_cast<int>(i));
    for (std::size_t i = 0; i < mQuestCompleteLine.size(); ++i) {
        mQuestCompleteLine[i]->SetActive(i < mRewardTable.size() &&
                                         IsBingoLineFull(eventData, *mRewardTable[i]));
    }
    for (std::size_t i = 0; i < mRewardItem.size(); ++i) {
        mRewardItem[i]->Object().SetActive(i < mRewardTable.size());
        if (i >= mRewardTable.size()) continue;
        const EventBingoRewardTable& reward = *mRewardTable[i];
        mRewardItem[i]->mItem->SetInfo(reward.rewardId, reward.rewardCount);
        mRewardItem[i]->SetRewardState(
            RewardStageOf(CanTakeBingoReward(eventData, reward),
                          HasEventValue(&eventData, BingoCell::kRewards, reward.index)));
    }
    Cheer(eventData);
}

// Plays a sound for what is new since the player last looked. If the prize of a full line waits, the balls of
// that line hop.
void UIEventBingoPopup::Cheer(const EventApiData& eventData) {
    constexpr int kFieldSound = 2006, kLineSound = 2015, kCardSound = 2016;
    constexpr const char* kSeenQuests = "PREFS_BINGO_QUESTS";
    const auto rewarded = std::ranges::find_if(mRewardTable, [&](const Row<EventBingoRewardTable>& reward) {
        return CanTakeBingoReward(eventData, *reward);
    });
    const bool hasLine = rewarded != mRewardTable.end();
    const auto done = static_cast<int>(GetEventFirstArryValueList(&eventData, BingoCell::kDone).size());
    const int card = 10 * static_cast<int>(GetEventValue(&eventData, BingoCell::kGroup)) + done;
    const int seen = LocalPrefs::GetIntFromKey(kSeenQuests, 0);
    LocalPrefs::SetIntFromKey(kSeenQuests, card);
    if (done > 0 && card != seen) {
        const bool isCardFull = CanTakeBingoReward(eventData, *mRewardTable.back());
        SoundManager::Instance()->PlaySound(isCardFull ? kCardSound : hasLine ? kLineSound : kFieldSound);
    }
    if (!hasLine) return;
    mRabbit->Play("Cheer");
    StartRoutine(HopAlong((*rewarded)->questList));
}

engine::Routine UIEventBingoPopup::HopAlong(std::vector<int> quests) {
    constexpr float kApart = 0.06f;
    constexpr int kGroup = 1000;  // the quests of a group are numbered from 1
    for (const int quest : quests) {
        const int place = quest % kGroup - 1;
        if (IsInOfRange(mQuestList, place)) mQuestList[place]->Hop();
        co_await engine::RealSeconds(kApart);
    }
}

// --- Explanations

void UIEventBingoPopup::OnClickQuestIndex(int index) {
    mQuestList[index]->Hop();
    mClickExplain->SetInfo(index, mQuestList[index]->Object().Position());
}

void UIEventBingoPopup::OnClickElsewhere() {
    mClickExplain->Close();
}

void UIEventBingoPopup::OnClose() {
    mClickExplain->Close();
    UIEventBasePopup::OnClose();
}

// --- Prizes

void UIEventBingoPopup::OnRewadClick(int index) {
    constexpr int kNotFull = 1019044;
    if (mQuestCompleteLine[index]->IsActiveSelf()) return ReceiveReward(index);
    Say(kNotFull);
}

void UIEventBingoPopup::OnAllCompleteRewadClick() {
    ReceiveReward(static_cast<int>(mRewardTable.size()) - 1);
}

void UIEventBingoPopup::ReceiveReward(int index) {
    if (IsClose()) return;
    EventBingoMsg message;
    message.eventId = EventId();
    message.table = *mRewardTable[index];
    if (!MessageExtention::Send(message)) return;
    mRewardItem[index]->SetRewardState(RewardStage::COMPLETE);
    ShowEventReward(message.table.rewardId, message.table.rewardCount);
}

}  // namespace game
