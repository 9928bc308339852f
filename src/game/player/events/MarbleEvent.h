#pragma once

#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The dice trail: a piece walks round a board of cells that give something or send it on. A die a day, and
// one more for each ticket that dice found in stages earn. Rounds bring rewards; `last` counts them.

namespace game {

namespace MarbleCell {

constexpr EventCell kPlace{1, 0};    // the board's row on which the piece stands; 0: the first one
constexpr EventCell kBlocks{1, 1};   // dice found in stages today
constexpr EventCell kTickets{1, 2};  // taken today
constexpr EventCell kDice{1, 3};     // left
constexpr EventCell kThrows{1, 4};
constexpr int kRewards = 2;  // taken, by how many rounds they need

}  // namespace MarbleCell

struct EventMarbleMsg : EventMsg {  // the dice are thrown
    std::int16_t currentPos = 0;    // from 0, as `tableList` counts
    std::int16_t move = 0;
    RowList<EventMarbleBoard> tableList;  // the board, from its start
};
struct EventMarbleRewardMsg : EventMsg {  // for rounds
    EventMarble table;
};
struct EventMarbleAddMsg : IMessage {  // a ticket
    std::int16_t dice = 0;             // today's how many
};

// A place on a round board of so many cells, counting on from its end, or back from its start. Whole rounds
// forwards are added to `last`.
int GetCellPos(EventApiData* eventData, int index, int maxCount);
bool SendsOn(const EventMarbleBoard& cell);  // by so many cells as its parameter says
// Where the piece comes to rest that reaches `place`.
const EventMarbleBoard& GetEventMarbleBoard(EventApiData* eventData, const RowList<EventMarbleBoard>& board,
                                            int place);

std::vector<int> MarbleTickets();  // how many dice found today each of them takes
bool CanTakeReward(const EventApiData& eventData, const EventMarble& reward);
bool MarbleRewardItem(const EventApiData& eventData);       // a reward can be taken
bool MarbleBuyDice(const EventApiData& eventData);          // a ticket is earned
bool MarbleRemainDiceCount(const EventApiData& eventData);  // there is a die left
bool ShowMarbleBadge(const EventApiData& eventData);

}  // namespace game
