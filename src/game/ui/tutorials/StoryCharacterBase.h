#pragma once

#include "engine/core/Component.h"
#include "engine/core/Ref.h"
#include "engine/motion/Animator.h"
#include "game/tables/StoryTables.h"

namespace game {

// Somebody in a story: waves while he speaks, and steps back a little while he listens.
class StoryCharacterBase final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mSpeaking, mListening;
    engine::Ref<engine::Animator> mAni;  // its states are called like the emotions
    DESCRIBE(StoryCharacterBase, engine::Component, mSpeaking, mListening, mAni)

    void SetEmotion(Emotion emotion);
    void SetFocus(bool isFocus);
};

}  // namespace game
