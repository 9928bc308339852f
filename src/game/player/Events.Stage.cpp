#include "game/player/Events.h"

#include <algorithm>

#include "game/player/EventDataExtensions.h"
#include "game/player/QuestManager.h"
#include "game/tables/EventTables.h"

// What the end of a stage brings to the running events.

namespace game::CachingManager {
namespace {

constexpr int kDiceBlock = 5120, kBombBlock = 5140;

void Add(LimitedEvent kind, int row, int column, std::int64_t count) {
    IncreaseEventValue(GetOpenedEventData(kind), row, column, count);
}

void BrewMagicPot(int blocks) {
    constexpr std::int64_t kFull = 32767;
    const std::int64_t brewed = GetEventValue(GetOpenedEventData(LimitedEvent::MAGICPOT), 2, 0);
    Add(LimitedEvent::MAGICPOT, 2, 0,
        std::clamp<std::int64_t>(blocks, 0, std::max<std::int64_t>(kFull - brewed, 0)));
}

void FillTreasures(const QuestManager& stage) {
    for (int place = 0; const auto& [block, treasure] : GameTableManager::RowsOf<EventTreasureTable>()) {
        Add(LimitedEvent::TREASURE, 2, place++, stage.GetBlockData(block));
    }
}

void WorkNightShift(const QuestManager& stage) {
    const EventApiData* record = GetOpenedEventData(LimitedEvent::NIGHTSHIFT);
    const Row<EventNightShiftQuestTable> today =
        record ? GameTableManager::GetNullableData<EventNightShiftQuestTable>(record->last) : nullptr;
    if (!today) return;
    for (int place = 0; const int block : today->target) {
        Add(LimitedEvent::NIGHTSHIFT, 2, place++, stage.GetBlockData(block));
    }
}

}  // namespace

void CountStageInEvents(bool isWon) {
    const QuestManager& stage = QuestManager::Instance();
    Add(LimitedEvent::ROULETTE, 1, 0, 1);
    Add(LimitedEvent::MARBLE, 1, 1, stage.GetBlockData(kDiceBlock));
    if (!isWon) return SetBoosterEventData(0);
    Add(LimitedEvent::BOMB, 0, 0, stage.GetBlockData(kBombBlock));
    Add(LimitedEvent::FLORIST, 1, 0, stage.GetFloristCount());
    BrewMagicPot(stage.GetCrashBlockCount());
    FillTreasures(stage);
    Add(LimitedEvent::WAFFLE, 1, 0, stage.GetWaffleCount());
    WorkNightShift(stage);
    AddBoosterEventStepData();
}

}  // namespace game::CachingManager
