#include "game/ui/tutorials/UITutorialStory.h"

#include <utility>

#include "engine/core/SceneObject.h"
#include "game/tables/TextTables.h"

namespace game {

void UITutorialStory::OnCreated() {
    if (mTyper) mTyper->onFinished.Add([this] { OnTyperEnd(); });
}

void UITutorialStory::SetStoryIndex(int index, engine::Callback onEnd) {
    mTable = GameTableManager::GetNullableData<TutorialStoryTable>(index);
    mEndCallback = std::move(onEnd);
    mIndex = 0;
    ShowLine();
}

void UITutorialStory::ShowLine() {
    mIsTyping = false;
    if (mEndSymbol) mEndSymbol->SetActive(false);
    if (!mTable || mIndex >= mTable->stringArray.size()) {
        if (const engine::Callback callback = std::exchange(mEndCallback, {})) callback();
        return;
    }
    if (mStoryCharacter && mIndex < mTable->emotion.size()) {
        mStoryCharacter->SetEmotion(static_cast<Emotion>(mTable->emotion[mIndex]));
    }
    if (!mLabel || !mTyper) return;
    mLabel->text = GameTableManager::GetText(mTable->stringArray[mIndex]);
    mTyper->Restart();
    mIsTyping = true;
}

void UITutorialStory::OnTyperEnd() {
    if (!std::exchange(mIsTyping, false)) return;
    if (!mWaitsForTap && mIndex + 1 == mTable->stringArray.size()) return OnNext();
    if (mEndSymbol) mEndSymbol->SetActive(true);
}

void UITutorialStory::OnTypeerSkip() {
    mIsTyping&& mTyper ? mTyper->Finish() : OnNext();
}

void UITutorialStory::OnNext() {
    ++mIndex;
    ShowLine();
}

}  // namespace game
