#include "game/ui/events/UIBingoExplain.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/QuestManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIBingoExplain> kClass;

}  // namespace

void UIBingoExplain::SetInfo(int index, engine::Vector3 place) {
    constexpr float kSeconds = 2, kTipReaches = 150;
    const std::vector<Quest>& quests = QuestManager::Instance().GetBingoQuest();
    if (!IsInOfRange(quests, index)) return Close();
    mExplainLabel->text = quests[index].GetDescription();
    const float x = Object().ToLocal(place).x;
    mTip->SetLocalPosition({std::clamp(x, -kTipReaches, kTipReaches), mTip->LocalPosition().y, 0});
    Object().SetActive(true);
    Object().GetComponent<engine::Animator>()->Play("Speak");
    CancelInvoke<&UIBingoExplain::Close>();
    Invoke<&UIBingoExplain::Close>(kSeconds);
}

void UIBingoExplain::Close() {
    CancelInvoke<&UIBingoExplain::Close>();
    Object().SetActive(false);
}

}  // namespace game
