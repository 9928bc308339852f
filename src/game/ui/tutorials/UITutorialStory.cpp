#include "game/ui/tutorials/UITutorialStory.h"

#include <utility>

#include "engine/core/SceneObject.h"
#include "game/foundation/RunOnce.h"
#include "game/tables/TextTables.h"
#include "game/windows/Show.h"

namespace game {

void UITutorialStory::OnCreated() {
    mTyper->onFinished.Add([this] { OnTyperEnd(); });
    Reset();
}

// The typewriter may sit on another object, and end after the window has opened again: that must not count.
void UITutorialStory::OnDisabled() {
    mIsTyping = false;
    Show(mDirectObject, false);
}

void UITutorialStory::Reset() {
    mIndex = 0;
    mIsTyping = false;
    Show(mEndSymbol, false);
    Show(mDirectObject, false);
    if (mClickCollider) mClickCollider->SetEnabled(false);
}

void UITutorialStory::SetStoryIndex(int index, engine::Callback onEnd) {
    Reset();
    mTable = GameTableManager::GetNullableData<TutorialStoryTable>(index);
    mTypingEndCallback = std::move(onEnd);
    ShowLine();
}

void UITutorialStory::ShowLine() {
    mIsTyping = false;
    Show(mEndSymbol, false);
    if (!mTable || mIndex >= mTable->stringArray.size()) {
        if (mClickCollider) mClickCollider->SetEnabled(true);
        Show(mDirectObject, mIndex > 0);
        RunOnce(mTypingEndCallback);
        return;
    }
    if (mIndex < mTable->emotion.size()) {
        mStoryCharacter->SetEmotion(static_cast<Emotion>(mTable->emotion[mIndex]));
    }
    mLabel->text = GameTableManager::GetText(mTable->stringArray[mIndex]);
    mTyper->Restart();
    mIsTyping = true;
}

void UITutorialStory::OnTyperEnd() {
    if (!std::exchange(mIsTyping, false)) return;
    Show(mEndSymbol, true);
    if (mCallbackAutoTyperEnd && mIndex + 1 == mTable->stringArray.size()) mCallbackAutoTyperEnd();
}

void UITutorialStory::OnTypeerSkip() {
    mIsTyping ? mTyper->Finish() : OnNext();
}

void UITutorialStory::OnNext() {
    ++mIndex;
    ShowLine();
}

}  // namespace game
