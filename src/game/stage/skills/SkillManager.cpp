#include "game/stage/skills/SkillManager.h"

#include <algorithm>
#include <string>

#include "engine/core/Log.h"
#include "game/board/play/Tile.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/stage/skills/Skill.h"

namespace game {

EventSkillData::EventSkillData(Tile& tile)
    : mBlockIndex(tile.TileData.index),
      mTileIndex(tile.GetCoord()),
      mTouchPos(tile.Object().Position()),
      mTouchObject(&tile.Object()) {}

SkillManager::SkillManager() = default;
SkillManager::~SkillManager() = default;

void SkillManager::CreateSkill() {
    CreateSkills();
    InitializeSkillState();
}

void SkillManager::CreateSkills() {
    if (!mSkillList.empty()) return;
    for (const Row<ItemTable>& item : GameTableManager::GetIngameSkillItemInfos()) CreateSkill(item->index);
}

void SkillManager::CreateSkill(int skillIndex) {
    const Row<SkillWappingTable> row = GameTableManager::GetSkillWappingTable(skillIndex);
    if (!row) return;
    auto skill = std::make_unique<Skill>(skillIndex, row, GameTableManager::GetSkillItemInfo(skillIndex));
    if (skill->IsUsable()) {
        mSkillList.push_back(std::move(skill));
    } else {  // it would take the item, and never end
        engine::LogError("Skill " + std::to_string(skillIndex) + " has no action");
    }
}

void SkillManager::InitializeSkillState() {
    for (const auto& skill : mSkillList) skill->Initialize();
}

void SkillManager::ClearSkill() {
    InitializeSkillState();
    mSkillList.clear();
}

void SkillManager::UseSkill(int index) {
    if (!CanSkillUse()) return;
    const auto skill = std::ranges::find(mSkillList, index, &Skill::Index);
    if (skill == mSkillList.end() || !PuzzleStageManager::Instance()->IsSkillActionAble()) return;
    (*skill)->ChangeState(SkillState::Casting);
}

bool SkillManager::CanSkillUse() const {
    return std::ranges::none_of(mSkillList, &Skill::IsSkillUsing);
}

bool SkillManager::IsHaveInputData(int tileIndex) const {
    return std::ranges::count(mBlockData, tileIndex, &EventSkillData::mTileIndex) > 0;
}

bool SkillManager::IsInputCancel(int tileIndex) {
    const auto picked = std::ranges::find(mBlockData, tileIndex, &EventSkillData::mTileIndex);
    if (picked == mBlockData.end()) return false;
    mBlockData.erase(picked);
    return true;
}

}  // namespace game
