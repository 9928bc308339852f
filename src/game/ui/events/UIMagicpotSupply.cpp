#include "game/ui/events/UIMagicpotSupply.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/player/events/EventRewards.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIMagicpotSupply> kClass;

}  // namespace

void UIMagicpotSupply::SetInfo(std::string description, std::string note, RewardStage stage) {
    mDescLabel->text = std::move(description);
    mNoteLabel->text = std::move(note);
    mReagentCountLabel->text = "+" + UIUtils::GetCountComma(EventSettings().eMagicpotCount);
    mButton->Object().SetActive(stage != RewardStage::COMPLETE);
    UIExtension::SetButtonEnable_State(mButton.Get(), stage == RewardStage::RECIVE);
    mDone->SetActive(stage == RewardStage::COMPLETE);
}

}  // namespace game
