#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "game/tables/SortedRows.h"
#include "game/tables/StoryTables.h"
#include "game/tables/TableHost.h"
#include "game/tables/TutorialTables.h"

namespace game {

void GameTableManager::LoadUIPrefabTable() {
    AddTable<UIPrefabTable>("uiprefab.csv");
    PreLoadingDataWrpping();
}

void GameTableManager::PreLoadingDataWrpping() {
    mUIPreLoading.Clear();
    for (const auto& [index, row] : RowsOf<UIPrefabTable>()) PreLoadingDataWrpping(row);
    for (const auto& [index, row] : RowsOf<ResourceUIPrefabTable>()) PreLoadingDataWrpping(row);
}

void GameTableManager::PreLoadingDataWrpping(const Row<iUIPrefab>& info) {
    const PreLoadType state = info->GetPreloadState();
    if (state != PreLoadType::None) mUIPreLoading[state].push_back(info);
}

const RowList<iUIPrefab>* GameTableManager::GetUIPreLoadingData(PreLoadType preLoad) const {
    return mUIPreLoading.Find(preLoad);
}

void GameTableManager::LoadEffectTable() {
    AddTable<CameraShakeTable>("shake.csv");
    AddTable<EffectTable>("effect.csv");
    EffectTableWrapping();
}

void GameTableManager::EffectTableWrapping() {
    mPreLobbyLoading.clear();
    mPreStageLoading.clear();
    for (const auto& [index, row] : RowsOf<EffectTable>()) {
        if (row->fe > 0) mPreLobbyLoading.push_back(index);
        if (row->be > 0) mPreStageLoading.push_back(index);
    }
}

void GameTableManager::LoadStoryTable() {
    AddTable<StoryTable>("story.csv");
    StroyWrapping();
}

void GameTableManager::StroyWrapping() {
    StoryGroupTable.Clear();
    for (const auto& [index, row] : RowsOf<StoryTable>()) StoryGroupTable[row->group].push_back(row);
    for (auto& [story, list] : StoryGroupTable) SortRows(list, &StoryTable::index);
}

const RowList<StoryTable>* GameTableManager::GetStoryGroupTable(int index) const {
    return StoryGroupTable.Find(index);
}

void GameTableManager::LoadWidgetSwitchTable() {
    AddTable<GoodsShowWidgetTable>("widget_switch.csv");
    WrapWidgetSwitchTable();
}

void GameTableManager::WrapWidgetSwitchTable() {
    mGoodsShowWidget.Clear();
    for (const auto& [index, row] : RowsOf<GoodsShowWidgetTable>()) {
        if (!row->prefabName.empty()) mGoodsShowWidget.Add(row->prefabName, row);
    }
}

Row<GoodsShowWidgetTable> GameTableManager::GetWidgetSwitchTable(std::string_view prefabName) const {
    return mGoodsShowWidget.Get(prefabName);
}

void GameTableManager::LoadTutorialTable() {
    AddTable<TutorialTable>("tutorial.csv");
    AddTable<TutorialStepTable>("tutorialStep.csv");
    AddTable<TutorialStoryTable>("tutorialStory.csv");
    AddTable<TutorialPageTable>("tutorialPage.csv");
    WrappingStageStartTutorial();
}

void GameTableManager::WrappingStageStartTutorial() {
    mStageStartTutorial = SortedRows(RowsOf<TutorialTable>(), &TutorialTable::tutorialStart);
    mStageEndTutorial = SortedRows(RowsOf<TutorialTable>(), &TutorialTable::tutorialEnd);
    std::erase_if(mStageStartTutorial, [](const auto& row) { return row->tutorialStart <= 0; });
    std::erase_if(mStageEndTutorial,
                  [](const auto& row) { return row->tutorialStart > 0 || row->tutorialEnd <= 0; });
}

Row<TutorialTable> GameTableManager::GetStageStartTutorial(int stageIndex) const {
    const auto found = std::ranges::find_if(
        mStageStartTutorial, [stageIndex](const auto& row) { return row->tutorialStart == stageIndex; });
    return found == mStageStartTutorial.end() ? ZeroRow<TutorialTable>() : *found;
}

Row<TutorialTable> GameTableManager::GetStageEndTutorial(int stageIndex) const {
    const auto found = std::ranges::find_if(
        mStageEndTutorial, [stageIndex](const auto& row) { return row->tutorialEnd == stageIndex; });
    return found == mStageEndTutorial.end() ? ZeroRow<TutorialTable>() : *found;
}

void GameTableManager::LoadOvaTable() {
    AddTable<OvaTable>("ova.csv");
}

RowList<OvaTable> GameTableManager::GetOvaTables() const {
    RowList<OvaTable> films;
    for (const auto& [index, row] : RowsOf<OvaTable>()) films.push_back(row);
    return films;
}

RowList<OvaTable> GameTableManager::GetOvaTables(int chrId) const {
    RowList<OvaTable> films;
    if (chrId <= 0) return films;
    for (const Row<OvaTable>& row : GetOvaTables()) {
        films.insert(films.end(), static_cast<std::size_t>(std::ranges::count(row->actor, chrId)), row);
    }
    return films;
}

Row<OvaTable> GameTableManager::GetOvaTableForStageIndex(int stageId) const {
    if (stageId <= 0) return nullptr;
    const int number = TableHost::Get().ConvertStageNum(stageId);
    for (const auto& [index, row] : RowsOf<OvaTable>()) {
        if (row->stageLock == number) return row;
    }
    return nullptr;
}

}  // namespace game
