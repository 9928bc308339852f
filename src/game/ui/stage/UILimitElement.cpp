#include "game/ui/stage/UILimitElement.h"

#include <string>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/media/SoundManager.h"
#include "game/stage/PuzzleStageManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UILimitElement> kClass;

constexpr int kFewMoves = 5, kFewSeconds = 10;
constexpr int kWarningSound = 10304;

}  // namespace

void UILimitElement::OnCreated() {
    mLimitText->text.clear();
}

void UILimitElement::SetLimit(int amount) {
    const StageTableBase* stage = PuzzleStageManager::Instance()->CurrentStage();
    const LimitType kind = stage ? stage->limitType : LimitType::Moves;
    const int few = kind == LimitType::Time ? kFewSeconds : kFewMoves;
    const bool warns = stage && amount >= 1 && amount <= few;
    if (warns != mIsWarning) {
        mIsWarning = warns;
        mWarning->SetInteger("action", warns ? 1 : 0);
        if (warns) SoundManager::Instance()->PlaySound(kWarningSound);
    }
    ShowOnly(mCaption, static_cast<int>(kind));
    mLimitText->text = amount < 0 ? std::string() : std::to_string(amount);
}

}  // namespace game
