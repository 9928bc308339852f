#pragma once

#include <cstddef>

#include "engine/core/Function.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Typewriter.h"
#include "game/tables/TutorialTables.h"
#include "game/ui/tutorials/StoryCharacterBase.h"

namespace game {

// Says the lines of a tutorial, one after the other. A tap shows the whole line, the next one goes on.
class UITutorialStory final : public engine::Component {
  public:
    engine::Ref<engine::Typewriter> mTyper;
    engine::Ref<engine::Label> mLabel;
    engine::Ref<engine::SceneObject> mEndSymbol;  // the line is complete
    bool mWaitsForTap = true;                     // after the last line
    engine::Ref<StoryCharacterBase> mStoryCharacter;
    DESCRIBE(UITutorialStory, engine::Component, mTyper, mLabel, mEndSymbol, mWaitsForTap, mStoryCharacter)
    DESCRIBE_METHODS(OnTypeerSkip, OnNext)

    void SetStoryIndex(int index, engine::Callback onEnd);
    void OnTypeerSkip();
    void OnNext();

  protected:
    void OnCreated() override;

  private:
    void ShowLine();
    void OnTyperEnd();

    Row<TutorialStoryTable> mTable;
    std::size_t mIndex = 0;
    bool mIsTyping = false;
    engine::Callback mEndCallback;
};

}  // namespace game
