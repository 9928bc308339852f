#include "game/ui/tutorials/UITutorialPopupStory.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

const engine::DescribedClasses<UITutorialPage, UITutorialPopupStory> kClasses;

}  // namespace

void UITutorialPopupStory::SetStoryIndex(int index, engine::Callback onEnd) {
    CancelInvoke<&UITutorialPopupStory::ShowNext>();
    mEndCallback = std::move(onEnd);
    const Row<TutorialPageTable> table = GameTableManager::GetNullableData<TutorialPageTable>(index);
    if (!table) return OnConfirmClick();
    mPage->Start(table);
    if (mPage->HasMore())
        InvokeEvery<&UITutorialPopupStory::ShowNext>(UITutorialPage::kPictureSeconds,
                                                     UITutorialPage::kPictureSeconds);
}

void UITutorialPopupStory::OnConfirmClick() {
    CancelInvoke<&UITutorialPopupStory::ShowNext>();
    mPage->Clear();
    RunOnce(mEndCallback);
}

}  // namespace game
