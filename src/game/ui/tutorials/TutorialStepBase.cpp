#include "game/ui/tutorials/TutorialStepBase.h"

#include <utility>

#include "engine/core/SceneObject.h"
#include "engine/core/WhileAlive.h"
#include "game/foundation/RunOnce.h"
#include "game/net/GameAccountManager.h"
#include "game/ui/tutorials/TutorialManager.h"
#include "game/ui/tutorials/UITutorialPopupStory.h"
#include "game/ui/tutorials/UITutorialStory.h"
#include "game/ui/tutorials/UIWindowStoryLobby.h"
#include "game/windows/UIManager.h"

namespace game {

void TutorialStepBase::Play(Row<TutorialTable> table, CloseCallback onClose) {
    mTable = std::move(table);
    mCloseCallback = std::move(onClose);
    Initialize();
    Show(mSkipButton, mTable->skip == 1);
    if (mTable->skipOffline == 1 && !GameAccountManager::Instance().IsLoggedIn()) return Close();
    RunNextStep();
}

void TutorialStepBase::RunNextStep() {
    while (mTable) {
        PreRunNextStepAction();
        InitObjectArray();
        if (mStartIndex >= mTable->step.size()) return Close();
        const int step = mTable->step[mStartIndex++];
        if (step == 0) {
            if (ShowObjectArray()) return;
            continue;
        }
        const Row<TutorialStepTable> row = GameTableManager::GetNullableData<TutorialStepTable>(step);
        if (row && Say(*row)) return;
    }
}

void TutorialStepBase::InitObjectArray() {
    for (const engine::Ref<engine::SceneObject>& object : mObjectArray) {
        if (object) object->SetActive(false);
    }
}

engine::SceneObject* TutorialStepBase::ShowObjectArray() {
    const std::size_t index = mObjectArrayIndex++;
    engine::SceneObject* object = index < mObjectArray.size() ? mObjectArray[index].Get() : nullptr;
    if (object) object->SetActive(true);
    return object;
}

// False if the step's words can't be shown, or were told already. A step without words waits for a click.
bool TutorialStepBase::Say(const TutorialStepTable& step) {
    switch (static_cast<TutorialStepType>(step.type)) {
        case TutorialStepType::StroyLobby: return StroyLobby(step.dialogue);
        case TutorialStepType::StroyTutorial:
        case TutorialStepType::StroyPopup: return ShowTutorialStory(step.dialogue);
        default: return true;
    }
}

bool TutorialStepBase::StroyLobby(int story) {
    const bool wasTold = TutorialManager::Instance().WasTold(story);
    auto* window = wasTold ? nullptr : UIManager::Instance().OpenModalWindow<UIWindowStoryLobby>();
    if (!window) return false;
    window->SetStoryIndex(story, engine::WhileAlive(this, [this] { RunNextStep(); }));
    return true;
}

// Shows the next object, which says the text in a character's words or as a page of the help.
bool TutorialStepBase::ShowTutorialStory(int dialogue) {
    const engine::SceneObject* object = ShowObjectArray();
    auto* story = object ? object->GetComponent<UITutorialStory>() : nullptr;
    auto* page = object ? object->GetComponent<UITutorialPopupStory>() : nullptr;
    engine::Callback onEnd;
    if (mGoesOnWhenSaid) onEnd = [this] { RunNextStep(); };
    if (story) {
        story->SetStoryIndex(dialogue, std::move(onEnd));
    } else if (page) {
        page->SetStoryIndex(dialogue, std::move(onEnd));
    }
    return story || page;
}

void TutorialStepBase::OnSkipClick() {
    if (mTable && mTable->skip == 1) Close();
}

void TutorialStepBase::Close() {
    if (!mTable) return;  // closed already
    const int index = std::exchange(mTable, {})->index;
    InitObjectArray();
    RunOnce(mCloseCallback, index);
    UIBaseWindow::Close();
}

void TutorialStepBase::OnStop() {
    mCloseCallback = {};
    Close();
}

void TutorialStepBase::OnDisabled() {
    CancelInvoke<&TutorialStepBase::RunNextStep>();
    UIBaseWindow::OnDisabled();
}

}  // namespace game
