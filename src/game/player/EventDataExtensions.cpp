#include "game/player/EventDataExtensions.h"

#include <algorithm>
#include <utility>

#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/GenericExtensions.h"

namespace game {
namespace {

EventRow* FindRow(EventApiData* eventData, int index) {
    return eventData && IsInOfRange(eventData->data, index) ? &eventData->data[index] : nullptr;
}

}  // namespace

std::int64_t GetEventValue(const EventApiData* eventData, EventCell cell) {
    const EventRow& row = GetEventFirstArryValueList(eventData, cell.row);
    return IsInOfRange(row, cell.place) ? row[cell.place] : 0;
}

const EventRow& GetEventFirstArryValueList(const EventApiData* eventData, int firstArryIndex) {
    static const EventRow kNone;
    return eventData && IsInOfRange(eventData->data, firstArryIndex) ? eventData->data[firstArryIndex]
                                                                     : kNone;
}

bool HasEventValue(const EventApiData* eventData, int firstArryIndex, std::int64_t value) {
    return Contains(GetEventFirstArryValueList(eventData, firstArryIndex), value);
}

void SetEventDataValue(EventApiData* eventData, EventCell cell, std::int64_t count) {
    EventRow* row = FindRow(eventData, cell.row);
    if (row && IsInOfRange(*row, cell.place)) (*row)[cell.place] = count;
}

void IncreaseEventValue(EventApiData* eventData, EventCell cell, std::int64_t by) {
    SetEventDataValue(eventData, cell, GetEventValue(eventData, cell) + by);
}

void AddEventDataValue(EventApiData* eventData, int firstArryIndex, std::int64_t count) {
    SetEventDetailedData(eventData, firstArryIndex + 1);
    if (EventRow* row = FindRow(eventData, firstArryIndex)) row->push_back(count);
}

void SetEventFirstArryValueList(EventApiData* eventData, int firstArryIndex, int count) {
    if (EventRow* row = FindRow(eventData, firstArryIndex)) std::fill(row->begin(), row->end(), count);
}

void ClearEventFirstArryValueList(EventApiData* eventData, int firstArryIndex) {
    if (EventRow* row = FindRow(eventData, firstArryIndex)) row->clear();
}

void SetEventFirstArryValueList(EventApiData* eventData, int firstArryIndex, EventRow firstArryList) {
    if (!eventData || eventData->data.empty() || firstArryIndex < 0) return;
    SetEventDetailedData(eventData, firstArryIndex + 1);
    eventData->data[firstArryIndex] = std::move(firstArryList);
}

void SetEventDetailedData(EventApiData* eventData, int count) {
    if (eventData && !IsInOfCount(eventData->data, count)) eventData->data.resize(count);
}

}  // namespace game
