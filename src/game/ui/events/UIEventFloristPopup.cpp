#include "game/ui/events/UIEventFloristPopup.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/media/SoundManager.h"
#include "game/player/events/FloristEvent.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventFloristPopup> kClass;

struct Bouquet {
    Row<EventFloristTable> table;
    int timesBought;
};

}  // namespace

void UIEventFloristPopup::SetUI(const EventApiData& eventData) {
    const std::int64_t flowers = GetEventValue(&eventData, FloristCell::kFlowers);
    mFloristCount->text = UIUtils::GetCountComma(flowers);
    SetFlowerImage(flowers);
    std::vector<Bouquet> shown;
    for (const auto& [index, goods] : GameTableManager::RowsOf<EventFloristTable>()) {
        shown.push_back({goods, TimesBought(eventData, *goods)});
    }
    mFloristScrollList->Show(std::move(shown),
                             [flowers](UIScrollItemReward_EventFlorist& row, const Bouquet& goods) {
                                 row.SetInfo(*goods.table, flowers, goods.timesBought);
                             });
}

int UIEventFloristPopup::PictureOfFlowers(std::int64_t flowers) {
    constexpr std::array kGrowsAt{10, 40, 70};
    return static_cast<int>(std::ranges::upper_bound(kGrowsAt, flowers) - kGrowsAt.begin());
}

// The first one simply stands there; another one than before is put into the vase.
void UIEventFloristPopup::SetFlowerImage(std::int64_t flowers) {
    constexpr int kBouquetSound = 2017;
    const std::string picture = engine::Format("florist-flower-{0:d2}", PictureOfFlowers(flowers));
    const bool isAnother = mFlower->sprite && mFlower->SpriteName() != picture;
    mFlower->SetSprite(picture);
    if (!isAnother) return;
    mFlowerAni->Play("change");
    SoundManager::Instance()->PlaySound(kBouquetSound);
}

void UIEventFloristPopup::OnReceiveItem(int index) {
    const auto goods = GameTableManager::GetNullableData<EventFloristTable>(index);
    if (IsClose() || mClickLock.IsClosed() || !goods) return;
    EventFloristMsg message;
    message.eventId = EventId();
    message.table = *goods;
    if (!MessageExtention::Send(message)) return Refresh();
    mClickLock.Close();
    StartRoutine(WrapFlowers(goods));
}

engine::Routine UIEventFloristPopup::WrapFlowers(Row<EventFloristTable> goods) {
    constexpr int kFlowersSound = 2009;
    constexpr float kSeconds = 0.5f;
    mFlowerAni->Play("give");
    SoundManager::Instance()->PlaySound(kFlowersSound);
    co_await engine::RealSeconds(kSeconds);
    ShowEventReward(goods->itemId, goods->itemCount);
    mClickLock.Open();
    Refresh();
}

}  // namespace game
