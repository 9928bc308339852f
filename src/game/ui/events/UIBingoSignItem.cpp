#include "game/ui/events/UIBingoSignItem.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/QuestManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIBingoSignItem> kClass;

}  // namespace

void UIBingoSignItem::SetInfo(int index) {
    const std::vector<Quest>& quests = QuestManager::Instance().GetBingoQuest();
    const QuestCondition* condition = IsInOfRange(quests, index) ? &quests[index].mCondition : nullptr;
    mIndex->text = std::to_string(index + 1);
    SetProgress(condition ? condition->GetPersent() : 0);
    SetQuestDone(condition && condition->mIsDone);
}

void UIBingoSignItem::SetProgress(float progressValue) {
    mProgress->SetValue(progressValue);
}

void UIBingoSignItem::SetQuestDone(bool isDone) {
    mProgress->Object().SetActive(!isDone);
    mComplete->SetActive(isDone);
    mField->SetActive(isDone);
    mStand->SetBool("done", isDone);
}

}  // namespace game
