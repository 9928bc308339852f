#include "game/ui/events/UIEventBombPopup.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "game/media/SoundManager.h"
#include "game/player/events/BombEvent.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventBombPopup> kClass;

constexpr int kGachaGroup = 1000;

}  // namespace

void UIEventBombPopup::OnCreated() {
    UIEventBasePopup::OnCreated();
    mRewardList->SetGachaGroup(kGachaGroup);
}

void UIEventBombPopup::SetUI(const EventApiData& eventData) {
    const std::int64_t bombs = GetEventValue(&eventData, BombCell::kBombs);
    const int price = BombsToOpen(*MasterData(), eventData);
    mProgressValue->text = engine::Format("{0}/{1}", bombs, price);
    mRemainProgress->SetValue(price > 0 ? static_cast<float>(bombs) / static_cast<float>(price) : 0);
    const bool canOpen = ShowBombBadge(*MasterData(), eventData);
    mOpenButton->SetActive(canOpen);
    mOffButton->SetActive(!canOpen);
    const bool isEmpty = IsSafeEmpty(eventData);
    mRemainProgress->Object().SetActive(!isEmpty);
    mEmptyNote->SetActive(isEmpty);
    mOpenAni->SetBool("empty", isEmpty);
}

void UIEventBombPopup::OnReceiveItem() {
    constexpr int kCollectMore = 1019038, kEmpty = 1019039;
    const EventApiData* eventData = EventData();
    if (IsClose() || mClickLock.IsLocked() || !eventData) return;
    if (IsSafeEmpty(*eventData)) return Say(kEmpty);
    if (!ShowBombBadge(*MasterData(), *eventData)) return Say(kCollectMore);
    const Row<GachaTable> prize =
        GameTableManager::GetRandomGacha(kGachaGroup, engine::Runtime::Get().random);
    if (!prize) return;
    EventBombMsg message;
    message.eventId = eventData->eventId;
    message.useCnt = BombsToOpen(*MasterData(), *eventData);
    message.table = *prize;
    if (!MessageExtention::Send(message)) return;
    mReward->SetInfo(prize->itemId, prize->count);
    mClickLock.Lock();
    StartRoutine(PlayOpening());
}

engine::Routine UIEventBombPopup::PlayOpening() {
    constexpr int kHereIsYourPrize = 1200032, kSafeSound = 2018;
    constexpr float kSeconds = 1.5f;
    if (mToast && !mToast->IsClose()) mToast->CloseImmediate();
    mOpenAni->Play("strongbox_b");
    SoundManager::Instance()->PlaySound(kSafeSound);
    co_await engine::RealSeconds(kSeconds);
    mClickLock.Unlock();
    Say(kHereIsYourPrize);
    Refresh();
}

void UIEventBombPopup::Say(int text) {
    mToast = UIWindowToast::Open(GameTableManager::GetText(text));
}

}  // namespace game
