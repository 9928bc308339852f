#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/widgets/Label.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// Puts the items that the player has taken along onto the board, before the first move.
class UIStageSkillItemBoosterPopup final : public UIBasePopup {
  public:
    std::vector<engine::Ref<engine::SceneObject>>
        mReplaceFxObjects;                     // one over each changed cell, while there are enough
    engine::Ref<engine::Label> mTurnFxObject;  // the moves added
    DESCRIBE(UIStageSkillItemBoosterPopup, UIBasePopup, mReplaceFxObjects, mTurnFxObject)

    void SetInfo(Info data) override;
    // If the player closed it early, the booster event's gift could replace the same fruit.
    bool OnKeyEscapeExcute() override { return true; }

  private:
    void UseItem(int item);
    void Replace(const struct SkillTable& skill);
    void AddTurn(int count);
    void ShowReplaced();

    std::vector<int> mTileIndexList;  // cells that were changed
    std::vector<engine::Vector3> mPosList;
};

}  // namespace game
