#include "game/player/EventBadges.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/GenericExtensions.h"
#include "game/player/EventDataExtensions.h"
#include "game/player/Events.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/EventTables.h"

namespace game::CachingManager {
namespace {

template <class T, class Test>
bool AnyRow(Test&& test) {
    const auto& rows = GameTableManager::RowsOf<T>();
    return std::any_of(rows.begin(), rows.end(), [&test](const auto& entry) { return test(*entry.value); });
}

std::int64_t Cell(const EventApiData& eventData, int row, int cell) {
    return GetEventValue(&eventData, row, cell);
}

bool Holds(const EventApiData& eventData, int row, std::int64_t value) {
    return Contains(GetEventFirstArryValueList(&eventData, row), value);
}

// A milestone that is reached and whose reward nobody has taken; row 2 keeps those taken.
template <class T>
bool HasMilestone(const EventApiData& eventData, std::int64_t reached) {
    return AnyRow<T>([&](const T& milestone) {
        return milestone.requireCount <= reached && !Holds(eventData, 2, milestone.requireCount);
    });
}

// Of steps that cost more and more, one beyond those `taken` is paid for.
bool HasStep(const std::vector<int>& prices, std::int64_t taken, std::int64_t paid) {
    for (std::size_t i = 0; i < prices.size(); ++i) {
        if (static_cast<std::int64_t>(i) >= taken && paid >= prices[i]) return true;
    }
    return false;
}

const ContentsConfiguration& Conf() {
    static const ContentsConfiguration kNone;
    const auto& conf = GameTableManager::ContentsConf();
    return conf ? *conf : kNone;
}

}  // namespace

bool IsShowEventAlarm(const EventMasterData& eventMasterData) {
    const LimitedEvent kind = KindOf(eventMasterData);
    const EventApiData* eventData = GetOpenedEventData(kind);
    if (!eventData) return false;
    switch (kind) {
        case LimitedEvent::RUN: return ShowRunBadge(*eventData);
        case LimitedEvent::BOMB: return ShowBombBadge(eventMasterData, *eventData);
        case LimitedEvent::BINGO: return ShowBingoBadge(*eventData);
        case LimitedEvent::WAKE: return ShowWakeBadge(*eventData);
        case LimitedEvent::ROULETTE: return ShowRouletteBadge(*eventData);
        case LimitedEvent::MARBLE: return ShowMarbleBadge(*eventData);
        case LimitedEvent::FORTUNE: return ShowFortuneBadge(*eventData);
        case LimitedEvent::CAPSULE: return ShowCapsuleBadge(*eventData);
        case LimitedEvent::FLORIST: return ShowFloristBadge(*eventData);
        case LimitedEvent::MAGICPOT: return ShowMagicpotBadge(*eventData);
        case LimitedEvent::TREASURE: return ShowTreasureBadge(*eventData);
        case LimitedEvent::WAFFLE: return ShowWaffleBadge(*eventData);
        case LimitedEvent::NIGHTSHIFT: return ShowNightShiftBadge(*eventData);
        default: return false;
    }
}

bool ShowRunBadge(const EventApiData& eventData) {
    const std::int64_t start = std::max<std::int64_t>(1, Cell(eventData, 0, 0) - 10000);
    const int best = GetBestStageNormalNum();
    return AnyRow<EventRunTable>([&](const EventRunTable& reward) {
        return reward.stage + start < best && !Holds(eventData, 1, reward.index);
    });
}

bool ShowBombBadge(const EventMasterData& eventMasterData, const EventApiData& eventData) {
    constexpr int kRewards = 20;
    const std::int64_t price = eventMasterData.param1, taken = Cell(eventData, 1, 0);
    return taken < kRewards && Cell(eventData, 0, 0) >= price * (taken + 1);
}

bool ShowBingoBadge(const EventApiData& eventData) {
    const auto* rewards = GameTableManager::GetBingoRewardTable(Cell(eventData, 0, 0));
    if (!rewards) return false;
    return std::any_of(rewards->begin(), rewards->end(), [&](const Row<EventBingoRewardTable>& reward) {
        const std::vector<int>& line = reward->questList;
        return !line.empty() && !Holds(eventData, 3, reward->index) &&
               std::all_of(line.begin(), line.end(), [&](int quest) { return Holds(eventData, 2, quest); });
    });
}

bool ShowWakeBadge(const EventApiData& eventData) {
    return HasMilestone<EventWakeTable>(eventData, eventData.last);
}

bool ShowRouletteBadge(const EventApiData& eventData) {
    return Cell(eventData, 1, 2) > 0 || HasMilestone<EventRouletteTable>(eventData, Cell(eventData, 1, 3)) ||
           ShowRouletteChangeHeartBadge(eventData);
}

bool ShowRouletteChangeHeartBadge(const EventApiData& eventData) {
    return HasStep(Conf().eRouletteRequire, Cell(eventData, 1, 1), Cell(eventData, 1, 0));
}

bool ShowMarbleBadge(const EventApiData& eventData) {
    return MarbleRemainDiceCount(eventData) || MarbleRewardItem(eventData) || MarbleBuyDice(eventData);
}

bool MarbleRewardItem(const EventApiData& eventData) {
    return HasMilestone<EventMarble>(eventData, eventData.last);
}

bool MarbleBuyDice(const EventApiData& eventData) {
    return HasStep(Conf().eMarbleRequire, Cell(eventData, 1, 2), Cell(eventData, 1, 1));
}

bool MarbleRemainDiceCount(const EventApiData& eventData) {
    return Cell(eventData, 1, 3) > 0;
}

bool ShowFortuneBadge(const EventApiData& eventData) {
    constexpr int kNoDraws = 1000;  // draws are counted from here
    const int draws = std::max(eventData.last - kNoDraws, 0);
    return draws < GameTableManager::GetTableCount<EventFortuneTable>() &&
           Cell(eventData, 1, 0) < TimeManager::Instance()->GetCurrentServerTimeLong();
}

bool ShowCapsuleBadge(const EventApiData& eventData) {
    const std::vector<int>& prices = Conf().eCapsuleRequire;
    const auto draws = static_cast<int>(Cell(eventData, 1, 1)), step = std::min(draws, 2);
    return IsInOfRange(prices, draws) && prices[step] != 0 && Cell(eventData, 1, 0) >= prices[step];
}

bool ShowFloristBadge(const EventApiData& eventData) {
    const bool isNewDay = TimeManager::Instance()->IsDayExpireOver(Cell(eventData, 0, 0));
    return AnyRow<EventFloristTable>([&](const EventFloristTable& flower) {
        const bool isRenewed = isNewDay && flower.limitType == LimitDayType::Day;
        const int place = GetIndexOf(GetEventFirstArryValueList(&eventData, 2), flower.index);
        const std::int64_t bought = isRenewed ? 0 : Cell(eventData, 3, place);
        return bought < flower.limitCount && Cell(eventData, 1, 0) >= flower.price;
    });
}

bool ShowMagicpotBadge(const EventApiData& eventData) {
    const std::vector<int>& milestones = Conf().eMagicpotRequire;
    const auto taken = static_cast<int>(Cell(eventData, 2, 1));
    if (IsInOfRange(milestones, taken) && Cell(eventData, 2, 0) >= milestones[taken]) return true;

    const std::int64_t reagents = Cell(eventData, 1, 0);
    return reagents > 0 && AnyRow<EventMagicpotTable>([reagents](const EventMagicpotTable& pot) {
               return pot.gachaPrice <= reagents;
           });
}

bool ShowTreasureBadge(const EventApiData& eventData) {
    return AnyRow<EventTreasureTable>([&](const EventTreasureTable& treasure) {
        const int place = GetIndexOf(GetEventFirstArryValueList(&eventData, 1), treasure.index);
        return Cell(eventData, 2, place) >= treasure.require && !Holds(eventData, 3, treasure.index);
    });
}

bool ShowWaffleBadge(const EventApiData& eventData) {
    const std::int64_t points = Cell(eventData, 1, 0), draws = Cell(eventData, 2, 0);
    return AnyRow<EventWaffleGachaTable>(
               [points](const EventWaffleGachaTable& draw) { return draw.gachaPrice <= points; }) ||
           AnyRow<EventWaffleTable>([&](const EventWaffleTable& reward) {
               return reward.requireCount <= draws && !Holds(eventData, 3, reward.index);
           });
}

bool ShowNightShiftBadge(const EventApiData& eventData) {
    const std::int64_t steps = Cell(eventData, 0, 1);
    if (AnyRow<EventNightShiftTable>([&](const EventNightShiftTable& reward) {
            return reward.requireCount <= steps && !Holds(eventData, 1, reward.index);
        })) {
        return true;
    }
    const auto quests = GameTableManager::GetNullableData<EventNightShiftQuestTable>(eventData.last);
    if (!quests) return false;
    const std::size_t count = std::min({quests->require.size(), quests->target.size(), std::size_t{3}});
    for (std::size_t i = 0; i < count; ++i) {
        if (Cell(eventData, 2, static_cast<int>(i)) >= quests->require[i] &&
            !Holds(eventData, 3, quests->target[i])) {
            return true;
        }
    }
    return false;
}

}  // namespace game::CachingManager
