#pragma once

#include <cstdint>
#include <vector>

#include "game/net/records/EventRecords.h"

// Reads and writes the cells of an event's record: rows of numbers whose meaning Events.h lists. What
// is missing, also the record, reads as 0 or as no numbers, and a cell that isn't there isn't written.

namespace game {

using EventRow = std::vector<std::int64_t>;

std::int64_t GetEventValue(const EventApiData* eventData, int firstArryIndex, int secondArrayIndex);
const EventRow& GetEventFirstArryValueList(const EventApiData* eventData, int firstArryIndex);

void SetEventDataValue(EventApiData* eventData, int firstArryIndex, int secondArrayIndex, std::int64_t count);
void IncreaseEventValue(EventApiData* eventData, int firstArryIndex, int secondArrayIndex,
                        std::int64_t by = 1);
// Behind the others of its row, which is made when it's missing: what is noted as taken stays taken.
void AddEventDataValue(EventApiData* eventData, int firstArryIndex, std::int64_t count);
void SetEventFirstArryValueList(EventApiData* eventData, int firstArryIndex, int count);  // every cell
void ClearEventFirstArryValueList(EventApiData* eventData, int firstArryIndex);
// Makes the rows up to that one; a record without any stays as it is.
void SetEventFirstArryValueList(EventApiData* eventData, int firstArryIndex, EventRow firstArryList);
void SetEventDetailedData(EventApiData* eventData, int count);  // at least so many rows

// A place on a round board of so many cells, counting on from its end, or back from its start. Whole rounds
// forwards are added to `last`.
int GetCellPos(EventApiData* eventData, int index, int maxCount);

}  // namespace game
