#include "game/player/events/EventState.h"

#include "game/player/Goods.h"

namespace game {

EventState::EventState() {
    WindowHost::Set(this);
    time.SetRealServerTime(Now());
    Table<ItemTable>({{.invenType = 2, .index = kPrize, .baseId = kPrize}});
    Table<GachaTable>({{.type = kDraws, .index = 1, .probability = 1, .itemId = kPrize, .count = 3}});
    GameTableManager::GachaTableWrapping();
}

engine::SceneObject* EventState::OpenModalWindow(std::string_view windowClass, Info, SortingLayerType,
                                                 LayerInOrderType, engine::Callback) {
    opened.emplace_back(windowClass);
    return nullptr;
}

const EventApiData& EventState::Begin(const char* event, const Rows& rows, int last) {
    CachingManager::AddItem(kPrize, -Prizes());
    CachingManager::LogsCache().commons.clear();
    state.eventCache.events.Clear();
    state.SetDirty(false);
    CachingManager::SetEventMasterData(std::vector{EventMasterData{
        .name = event, .widget = 1, .param1 = 60, .id = kEvent, .begin = Now() - 9, .end = Now() + 9}});
    CachingManager::AddEventData({.name = event, .eventId = kEvent, .last = last, .data = rows});
    return *CachingManager::GetEventData(kEvent);
}

std::int64_t EventState::Prizes() {
    return CachingManager::GetItemCount(kPrize);
}

void EventState::Check(const std::vector<Action>& actions) {
    for (const Action& action : actions) {
        SCOPED_TRACE(action.name);
        CheckDone(action);
        CheckRefused(action);
        CheckEnded(action);
        CheckDamaged(action);
    }
}

void EventState::CheckDone(const Action& action) {
    const EventApiData& record = Begin(action.event, action.before, action.last);
    EXPECT_TRUE(action.send());
    EXPECT_EQ(record.data, action.after);
    EXPECT_EQ(record.last, action.lastAfter);
    EXPECT_EQ(Prizes(), action.prizes);
    EXPECT_TRUE(state.HasChanged());
    const auto& logs = CachingManager::LogsCache().commons;
    ASSERT_EQ(logs.size(), action.prizes > 0 ? 1u : 0u);
    if (!logs.empty()) EXPECT_EQ(logs.front().val1, kEvent);
}

void EventState::CheckRefused(const Action& action) {
    for (const Rows& rows : action.refused) {
        const EventApiData& record = Begin(action.event, rows, action.last);
        const EventApiData before = record;
        opened.clear();
        EXPECT_FALSE(action.send());
        EXPECT_EQ(record, before);
        EXPECT_EQ(Prizes(), 0);
        EXPECT_TRUE(opened.empty());
        EXPECT_FALSE(state.HasChanged());
    }
}

void EventState::CheckEnded(const Action& action) {
    const EventApiData& record = Begin(action.event, action.before, action.last);
    CachingManager::SetEventMasterData({});
    EXPECT_EQ(action.send(), action.isDoneAfterTheEnd);
    EXPECT_EQ(record.data, action.before);
    EXPECT_EQ(Prizes(), action.isDoneAfterTheEnd ? action.prizes : 0);
}

void EventState::CheckDamaged(const Action& action) {
    for (std::size_t rows = 0; rows < action.before.size(); ++rows) {
        Rows fewer = action.before, emptied = action.before;
        fewer.resize(rows);
        emptied[rows].clear();
        for (const Rows& damaged : {fewer, emptied}) {
            Begin(action.event, damaged, action.last);
            action.send();
            action.send();
            // `last` isn't damaged: actions that it counts are done only once.
            EXPECT_EQ(action.send(), action.refused.empty() && action.last == action.lastAfter);
        }
    }
}

}  // namespace game
