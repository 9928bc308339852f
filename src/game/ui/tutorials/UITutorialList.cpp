#include "game/ui/tutorials/UITutorialList.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/player/Stages.h"

namespace game {
namespace {

const engine::DescribedClasses<UITutorialList, UIScrollItemTutorial> kClasses;

bool IsLocked(const TutorialTable& tutorial) {
    return tutorial.tutorialStart > CachingManager::GetBestStageNormal();
}

Row<TutorialPageTable> PageOf(const TutorialTable& tutorial) {
    const Row<TutorialStepTable> step = GameTableManager::GetFirstLessonStep(tutorial);
    return step ? GameTableManager::GetNullableData<TutorialPageTable>(step->dialogue) : nullptr;
}

}  // namespace

void UITutorialList::SetInfo(Info data) {
    mTutorials = GameTableManager::GetStageStartLessons();
    mShowTutorialsList.clear();
    std::ranges::copy_if(mTutorials, std::back_inserter(mShowTutorialsList),
                         [](const auto& tutorial) { return !IsLocked(*tutorial); });
    std::ranges::reverse(mShowTutorialsList);
    mSelectedCount = 0;
    mScroll->OnUpdateItem = [this](int index, engine::SceneObject& row) { OnScrollUpdateItem(index, row); };
    mScroll->Init(0, 0, static_cast<int>(mTutorials.size()), false);
    ShowSelected();
    UIBaseWindow::SetInfo(std::move(data));
}

void UITutorialList::OnScrollUpdateItem(int index, engine::SceneObject& object) {
    auto* row = object.GetComponent<UIScrollItemTutorial>();
    if (!row) return;
    const auto at = static_cast<std::size_t>(index);
    const RowList<TutorialTable>& list = at < mShowTutorialsList.size() ? mShowTutorialsList : mTutorials;
    row->SetInfo(index, mSelectedCount, *list[at], [this](int selected) { OnSelectedItem(selected); });
}

void UITutorialList::OnSelectedItem(int index) {
    mSelectedCount = index;
    ShowSelected();
    mScroll->Refresh();
}

void UITutorialList::ShowSelected() {
    const auto selected = static_cast<std::size_t>(mSelectedCount);
    if (selected >= mShowTutorialsList.size()) return;
    const Row<TutorialPageTable> page = PageOf(*mShowTutorialsList[selected]);
    if (!page) return;
    mPage->Start(page);
    mPictures.Stop();
    mPictures = StartRoutine(ShowPictures());
}

// In real time, as the stage stands still behind the window.
engine::Routine UITutorialList::ShowPictures() {
    while (mPage->HasMore() && !mPage->IsVideo()) {
        co_await engine::RealSeconds(UITutorialPage::kPictureSeconds);
        mPage->ShowNext();
    }
}

void UITutorialList::OnClose() {
    mPictures.Stop();
    mPage->Clear();
    Close();
}

void UIScrollItemTutorial::SetInfo(int index, int selectIndex, const TutorialTable& table,
                                   ClickAction clickAction) {
    mIndex = index;
    mSelectIndex = selectIndex;
    mClickAction = std::move(clickAction);
    mIsLocked = IsLocked(table);
    mIcons->SetSprite(table.iconimg);
    Show(mNonObject, mIsLocked);
    Show(mOnObject, !mIsLocked && index == selectIndex);
}

void UIScrollItemTutorial::OnClick() {
    if (mIsLocked || mIndex == mSelectIndex || !mClickAction) return;
    mClickAction(mIndex);
}

}  // namespace game
