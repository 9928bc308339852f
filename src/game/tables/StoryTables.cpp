#include "game/tables/StoryTables.h"

#include <algorithm>

#include "game/foundation/Singleton.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableFiles.h"
#include "game/tables/TableHost.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<int, RowList<StoryTable>> stories;  // by group
};

const TableFiles kFiles{
    TableOf<StoryTable>("story.csv", {{"leftChar", "avatar.csv"},
                                      {"rightChar", "avatar.csv"},
                                      {"script", "text_en.csv"},
                                      {"sound", "sound.csv"}}),
    TableOf<OvaTable>("ova.csv", {{"name", "text_en.csv"}, {"actor", "avatar.csv"}}),
};

}  // namespace

void LoadStoryTable() {
    LoadTable<StoryTable>();
    StroyWrapping();
}

void StroyWrapping() {
    auto& stories = Derived::Instance().stories;
    stories.Clear();
    for (const auto& [index, row] : RowsOf<StoryTable>()) stories[row->group].push_back(row);
    for (auto& [story, list] : stories) SortRows(list, &StoryTable::index);
}

const engine::OrderedMap<int, RowList<StoryTable>>& GetStoryGroupTable() {
    return Derived::Instance().stories;
}

const RowList<StoryTable>* GetStoryGroupTable(int index) {
    return Derived::Instance().stories.Find(index);
}

void LoadOvaTable() {
    LoadTable<OvaTable>();
}

RowList<OvaTable> GetOvaTables() {
    RowList<OvaTable> films;
    for (const auto& [index, row] : RowsOf<OvaTable>()) films.push_back(row);
    return films;
}

RowList<OvaTable> GetOvaTables(int chrId) {
    RowList<OvaTable> films;
    if (chrId <= 0) return films;
    for (const Row<OvaTable>& row : GetOvaTables()) {
        films.insert(films.end(), static_cast<std::size_t>(std::ranges::count(row->actor, chrId)), row);
    }
    return films;
}

Row<OvaTable> GetOvaTableForStageIndex(int stageId) {
    if (stageId <= 0) return nullptr;
    const int number = TableHost::Get().ConvertStageNum(stageId);
    for (const auto& [index, row] : RowsOf<OvaTable>()) {
        if (row->stageLock == number) return row;
    }
    return nullptr;
}

}  // namespace game::GameTableManager
