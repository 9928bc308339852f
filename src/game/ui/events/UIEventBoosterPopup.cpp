#include "game/ui/events/UIEventBoosterPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/foundation/LocalPrefs.h"
#include "game/media/SoundManager.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventBoosterPopup> kClass;

}  // namespace

void UIEventBoosterPopup::SetUI(const EventApiData& eventData) {
    constexpr int kStep = 1019010;
    const int step = eventData.last;
    mStepTitle->text = GameTableManager::GetText(kStep, step);
    for (int i = 0; i < static_cast<int>(mGroupObjectArray.size()); ++i) {
        mGroupObjectArray[i]->SetActive(i < step);
        mStepObjectArray[i]->SetActive(i + 1 == step);
    }
    FlyTo(step);
}

// From the step that the player saw last.
void UIEventBoosterPopup::FlyTo(int step) {
    constexpr int kRises = 2020, kLands = 2021;
    constexpr const char* kSeenStep = "PREFS_BOOSTER_STEP";
    const int seen = LocalPrefs::GetIntFromKey(kSeenStep, 0);
    mBoosterAni->SetInteger("step", seen);
    mBoosterAni->Play("Step" + std::to_string(seen), 1);
    if (step == seen) return;
    mBoosterAni->SetInteger("step", step);
    SoundManager::Instance()->PlaySound(step > seen ? kRises : kLands);
    LocalPrefs::SetIntFromKey(kSeenStep, step);
}

}  // namespace game
