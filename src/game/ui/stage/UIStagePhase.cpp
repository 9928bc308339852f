#include "game/ui/stage/UIStagePhase.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/flow/UIEvent.h"
#include "game/windows/Show.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStagePhase, UIStageFrame> kClasses;

}  // namespace

void UIStagePhase::InitPhase(int phaseCount) {
    mPhaseCount = mPhaseGroup.empty() ? 0 : phaseCount;
    Show(mCurrentPhaseFx, false);
    const int shown = phaseCount < 2 ? 0 : phaseCount;
    for (int i = 0; const UIPhase& phase : mPhaseGroup) {
        Show(phase.mParent, i < shown);
        Show(phase.mNextBar, i + 1 < shown);
        Show(phase.mCompletMark, false);
        Show(phase.mCurrentMark, false);
        ++i;
    }
}

void UIStagePhase::SetCurrentPhase(int currentPhase) {
    if (mPhaseCount < 2 || mPhaseCount < currentPhase) return;
    for (int number = 1; const UIPhase& phase : mPhaseGroup) {
        if (number > mPhaseCount) break;
        Show(phase.mCompletMark, number < currentPhase);
        Show(phase.mCurrentMark, number == currentPhase);
        if (number == currentPhase && phase.mCurrentMark) {
            mCurrentPhaseFx->SetParent(&*phase.mCurrentMark);
            mCurrentPhaseFx->SetLocalPosition({});
            mCurrentPhaseFx->SetActive(true);
        }
        ++number;
    }
}

void UIStageFrame::OnCreated() {
    UIEvent::AddEvent<EventStageFrameMode, &UIStageFrame::SetMode>(*this);
}

void UIStageFrame::SetMode(const IntEventData& mode) {
    ShowOnly(mFrame, mode.mValue);
}

}  // namespace game
