#include "game/ui/tutorials/TutorialItem.h"

#include "engine/core/SceneObject.h"
#include "game/board/boosters/MissionBlockGuide.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/stage/skills/SkillManager.h"
#include "game/ui/stage/UIStageInputLock.h"
#include "game/ui/stage/UIStageItem.h"
#include "game/ui/stage/UIWindowStageScreen.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const UIStageInputLock* Aim() {
    return UIManager::Instance().FindUIWindow<UIStageInputLock>(true);
}

}  // namespace

bool TutorialItem::IsAiming() {
    return Aim();
}

engine::Widget* TutorialItem::Button() {
    const UIWindowStageScreen* screen = UIWindowStageScreen::Instance();
    if (!screen) return nullptr;
    for (const engine::Ref<UIStageItem>& item : screen->mItems) {
        if (item && item->IsEnoughSkillItem()) return item->Object().GetComponent<engine::Widget>();
    }
    return nullptr;
}

engine::Vector3 TutorialItem::Target(PuzzleBoard& board) {
    const UIStageInputLock* aim = Aim();
    if (aim && aim->mUseButton && SkillManager::Instance().GetInputDataCount() > 0) {
        return aim->mUseButton->Object().Position();
    }
    if (!GetAvailableTile(mBlock.Get())) {
        const std::vector<Tile*> found = MissionBlockGuide().FoundTargetBlock(board, 1);
        mBlock = found.empty() ? nullptr : found.front();
    }
    return mBlock ? mBlock->Object().Position() : board.Object().Position();
}

}  // namespace game
