#include "game/tables/GameTableManager.h"

#include "game/tables/EventTables.h"
#include "game/tables/QuestTables.h"

namespace game {

void GameTableManager::LoadContentEventTable() {
    AddTable<EventRunTable>("e_run.csv");
    AddTable<EventBoosterTable>("e_booster.csv");
    AddTable<QuestBaseTable>("e_bingo_quest.csv");
    AddTable<EventBingoRewardTable>("e_bingo_reward.csv");
    AddTable<EventWakeTable>("e_wake.csv");
    AddTable<EventRouletteTable>("e_roulette.csv");
    AddTable<EventMarble>("e_marble.csv");
    AddTable<EventMarbleBoard>("e_marble_board.csv");
    AddTable<EventFortuneTable>("e_fortune.csv");
    AddTable<EventCapsuleTable>("e_capsule.csv");
    AddTable<EventFloristTable>("e_florist.csv");
    AddTable<EventMagicpotTable>("e_magicpot.csv");
    AddTable<EventTreasureTable>("e_treasure.csv");
    AddTable<EventNightShiftTable>("e_nightshift.csv");
    AddTable<EventNightShiftQuestTable>("e_nightshift_quest.csv");
    AddTable<EventWaffleTable>("e_waffle.csv");
    AddTable<EventWaffleGachaTable>("e_waffle_gacha.csv");
    AddTable<EventBlockCollectTable>("e_block_collect.csv");
}

}  // namespace game
