#include "game/ui/stage/UILimitElement.h"

#include <string>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/media/SoundManager.h"
#include "game/stage/PuzzleStageManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UILimitElement> kClass;

constexpr int kFewMoves = 5, kFewSeconds = 10, kLastSeconds = 5;
constexpr int kWarningSound = 10304, kCountdownSound = 10322;

}  // namespace

void UILimitElement::OnCreated() {
    mLimitText->text.clear();
}

void UILimitElement::SetLimit(int amount) {
    PuzzleStageManager& manager = *PuzzleStageManager::Instance();
    const StageTableBase* stage = manager.CurrentStage();
    const LimitType kind = stage ? stage->limitType : LimitType::Moves;
    const int few = kind == LimitType::Time ? kFewSeconds : kFewMoves;
    const bool warns = stage && !manager.IsAwarding() && amount >= 1 && amount <= few;
    if (warns != mIsWarning) {
        mIsWarning = warns;
        mWarning->SetInteger("action", warns ? 1 : 0);
        if (warns) SoundManager::Instance()->PlaySound(kWarningSound);
    }
    if (warns && kind == LimitType::Time && amount <= kLastSeconds) {
        SoundManager::Instance()->PlaySound(kCountdownSound);
    }
    ShowOnly(mCaption, static_cast<int>(kind));
    mLimitText->text = amount < 0 ? std::string() : std::to_string(amount);
}

}  // namespace game
