#include "game/tables/TutorialTables.h"

#include "game/foundation/Singleton.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    RowList<TutorialTable> atStageStart, atStageEnd;
};

const TableFiles kFiles{
    TableOf<TutorialTable>("tutorial.csv", {{"tutorialStart", "stage_normal.csv"},
                                            {"tutorialEnd", "stage_normal.csv"},
                                            {"step", "tutorialStep.csv"},
                                            {"iconimg", "sprites/{0}"},
                                            {"className", "prefabs/{0}"}}),
    TableOf<TutorialStepTable>("tutorialStep.csv", {{"dialogue", "story.csv:group", {"type", "1"}},
                                                    {"dialogue", "tutorialStory.csv", {"type", "2"}},
                                                    {"dialogue", "tutorialPage.csv", {"type", "3"}}}),
    TableOf<TutorialStoryTable>("tutorialStory.csv",
                                {{"stringArray", "text_en.csv"}, {"emotion", "as many as stringArray"}}),
    TableOf<TutorialPageTable>("tutorialPage.csv", {{"desc", "text_en.csv"}, {"fileName", "images/{0}"}}),
};

}  // namespace

void LoadTutorialTable() {
    kFiles.Load();
    WrappingStageStartTutorial();
}

void WrappingStageStartTutorial() {
    auto& [atStageStart, atStageEnd] = Derived::Instance();
    atStageStart = SortedRows(RowsOf<TutorialTable>(), &TutorialTable::tutorialStart);
    atStageEnd = SortedRows(RowsOf<TutorialTable>(), &TutorialTable::tutorialEnd);
    std::erase_if(atStageStart, [](const auto& row) { return row->tutorialStart <= 0; });
    std::erase_if(atStageEnd,
                  [](const auto& row) { return row->tutorialStart > 0 || row->tutorialEnd <= 0; });
}

Row<TutorialTable> GetStageStartTutorial(int stageIndex) {
    for (const Row<TutorialTable>& row : Derived::Instance().atStageStart) {
        if (row->tutorialStart == stageIndex) return row;
    }
    return ZeroRow<TutorialTable>();
}

Row<TutorialTable> GetStageEndTutorial(int stageIndex) {
    for (const Row<TutorialTable>& row : Derived::Instance().atStageEnd) {
        if (row->tutorialEnd == stageIndex) return row;
    }
    return ZeroRow<TutorialTable>();
}

const RowList<TutorialTable>& GetStageStartTutorials() {
    return Derived::Instance().atStageStart;
}

RowList<TutorialTable> GetStageStartLessons() {
    RowList<TutorialTable> lessons = GetStageStartTutorials();
    std::erase_if(lessons, [](const auto& row) { return !GetFirstLessonStep(*row); });
    return lessons;
}

Row<TutorialStepTable> GetFirstLessonStep(const TutorialTable& tutorial) {
    for (const int index : tutorial.step) {
        const Row<TutorialStepTable> step = GetNullableData<TutorialStepTable>(index);
        if (step && step->type >= static_cast<int>(TutorialStepType::StroyTutorial)) return step;
    }
    return nullptr;
}

}  // namespace game::GameTableManager
