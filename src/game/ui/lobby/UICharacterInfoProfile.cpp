#include "game/ui/lobby/UICharacterInfoProfile.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UICharacterInfoProfile> kClass;

}  // namespace

void UICharacterInfoProfile::SetDesc(int text) {
    Object().SetActive(text > 0);
    if (text > 0) mLabel->text = GameTableManager::GetText(text);
}

}  // namespace game
