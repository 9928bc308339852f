#include "game/ui/stage/UIStageEventBoosterPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/media/SoundManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageEventBoosterPopup> kClass;
constexpr int kStep = 1019040;
constexpr float kUntilReplace = 0.5f, kShown = 1.2f;

}  // namespace

void UIStageEventBoosterPopup::Show(const UIStageEventBoosterData& data) {
    PuzzleBoard* board = PuzzleStageManager::Instance()->CurrentPhaseBoard();
    const std::vector<engine::Vector3> places = mReplaceBoosterEvent.StartBoosterEvent(board, data.mGrade);
    mEndReplace = mEndAction = places.empty();
    // Not at once: the stage has yet to set the callback for when this window closes.
    if (places.empty()) return Invoke<&UIStageEventBoosterPopup::CallBackInvoke>(0);

    SoundManager::Instance()->PlaySound(mBossterSound);
    if (mBoosterAni) mBoosterAni->SetInteger("step", data.mGrade);
    mReplaceFxObject->SetActive(true);
    mStep->text = GameTableManager::GetText(kStep, data.mGrade);
    mReplaceGroup->SetActive(true);
    mReplaceGroup->SetPosition(places.front());
    Invoke<&UIStageEventBoosterPopup::ReplaceBoosterInvoke>(kUntilReplace);
    Invoke<&UIStageEventBoosterPopup::BoosterEnd>(kShown);
}

void UIStageEventBoosterPopup::OnDisabled() {
    CancelAllInvokes();
    UIBasePopup::OnDisabled();
}

void UIStageEventBoosterPopup::ReplaceBoosterInvoke() {
    const auto end = WhileOpen([this] {
        mEndReplace = true;
        CallBackInvoke();
    });
    PuzzleBoard* board = PuzzleStageManager::Instance()->CurrentPhaseBoard();
    board ? mReplaceBoosterEvent.Resolve(*board, end) : end();
}

void UIStageEventBoosterPopup::BoosterEnd() {
    mEndAction = true;
    CallBackInvoke();
}

void UIStageEventBoosterPopup::BackGroundDisable() {
    mReplaceGroup->SetActive(false);
}

void UIStageEventBoosterPopup::CallBackInvoke() {
    if (mEndReplace && mEndAction && !IsClose()) ClosePopup();
}

}  // namespace game
