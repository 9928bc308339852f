#include "game/ui/tutorials/TutorialTarget.h"

#include <array>

#include "engine/core/DescribeClasses.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<TutorialTarget> kClass;

}  // namespace

void TutorialTarget::OnEnabled() {
    if (mLabel) mLabel->text = GameTableManager::GetText(mText);
}

void TutorialTarget::OnUpdate() {
    if (!mPointer || !mSpot) return;
    const std::array<engine::Vector3, 4> corners = mSpot->WorldCorners();
    mPointer->Uncover(corners[0], corners[2]);
    mPointer->Drag(mSpot->WorldCenter(), mSpot->WorldCenter());
}

}  // namespace game
