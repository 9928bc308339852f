#include <algorithm>

#include "game/app/MessageHandlers.h"
#include "game/flow/EventMessages.h"
#include "game/player/CachingManager.h"
#include "game/player/EventDataExtensions.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/Logs.h"

// What the player does in timed events.

namespace game {
namespace {

// Where a piece comes to rest that signs send on, forwards or back. A board on which they send it round for
// ever lets it rest after one look at each.
const EventMarbleBoard& GetEventMarbleBoard(EventApiData* record, const RowList<EventMarbleBoard>& board,
                                            int place) {
    const int cells = static_cast<int>(board.size());
    for (int looks = 0;; ++looks) {
        place = GetCellPos(record, place, cells);
        const EventMarbleBoard& cell = *board[static_cast<std::size_t>(place)];
        const bool sendsOn =
            cell.cellType == MarbleBoardCellType::FORWARD || cell.cellType == MarbleBoardCellType::BACK;
        if (!sendsOn || looks == cells) return cell;
        place += cell.parameter;
    }
}

void OnEventMarbleMessage(const EventMarbleMsg& message) {
    if (message.tableList.empty()) return;
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MARBLE);  // none: it has ended
    const EventMarbleBoard& cell =
        GetEventMarbleBoard(record, message.tableList, message.currentPos + message.move);
    CachingManager::AddItem(cell.itemId, cell.count);
    CachingManager::AddCommonItemLogCache(LogSubType::EVENT_REWARD, cell.itemId, cell.count, message.eventId);

    const int moreDice = cell.cellType == MarbleBoardCellType::DICE ? cell.parameter : 0;
    SetEventDataValue(record, 1, 0, cell.index);
    SetEventDataValue(record, 1, 3, std::max<std::int64_t>(0, GetEventValue(record, 1, 3) - 1 + moreDice));
    SetEventDataValue(record, 1, 4, GetEventValue(record, 1, 4) + 1);
    if (record) CachingManager::SetEventData(*record);
    CachingManager::DirtyCaching();
}

const MessageHandlers kHandlers{By<OnEventMarbleMessage>()};

}  // namespace
}  // namespace game
