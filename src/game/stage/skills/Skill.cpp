#include "game/stage/skills/Skill.h"

#include <utility>

#include "game/stage/skills/SkillAction.h"
#include "game/stage/skills/SkillCasting.h"
#include "game/stage/skills/SkillManager.h"

namespace game {

Skill::Skill(int index, Row<SkillWappingTable> row, Row<ItemTable> item)
    : mSkillIndex(index), mWappingTable(std::move(row)), mSKillItemTable(std::move(item)) {
    if (Table().index == 0) return;
    mCastingState = SkillCasting::CreateClass(*this);
    mActionState = SkillAction::CreateClass(*this);
}

Skill::~Skill() = default;

void Skill::Initialize() {
    if (mCastingState) mCastingState->OnExit();
    if (mActionState) mActionState->OnExit();
    ChangeState(SkillState::None);
}

// A state that has nothing to wait for changes to the next one in its OnEnter.
void Skill::ChangeState(SkillState state) {
    if (state == mCurrentState) return;
    if (FsmState* left = std::exchange(mCurState, nullptr)) left->OnExit();
    mCurrentState = state;
    switch (state) {
        case SkillState::None: SkillManager::Instance().ClearInputData(); break;
        case SkillState::Casting: mCurState = mCastingState.get(); break;
        case SkillState::Action: mCurState = mActionState.get(); break;
    }
    if (mCurState) mCurState->OnEnter();
}

void Skill::Clear() {
    ChangeState(SkillState::None);
    mCastingState = nullptr;
    mActionState = nullptr;
}

}  // namespace game
