#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "game/tables/GameTableManager.h"

namespace game {

ENUM(SkillActionType, None, Destroy, Bomb, Replace, Replace_S, ReplaceInput, Regen, AddTurn, Lock, AddTime,
     Link, Switch, ScoreBonus)

ENUM(SkillTargetType, None, InputId, InputLoc, PastId, PastLoc, RandomBlock, MissionBlock, MinBlock, MaxBlock)

ENUM(SkillTargetSubType, None, BlockMainType, BlockSubType, BaseId)

// "skill.csv"
struct SkillTable {
    SkillTargetType targetMainType{};
    SkillActionType action{};
    SkillTargetSubType targetSubType{};
    std::int16_t inputLockOn = 0;
    std::int16_t availiable = 0;
    int index = 0;
    int name = 0;  // text
    int targetCount = 0;
    std::string icon;
    int actionValue = 0;
    int nextskill = 0;
    std::vector<int> actionId;
    std::vector<std::string> targetValue;
    DESCRIBE(SkillTable, engine::NoBase, targetMainType, action, targetSubType, inputLockOn, availiable,
             index, name, targetCount, icon, actionValue, nextskill, actionId, targetValue)
};

// A skill with its targets as numbers: block kinds, sub-kinds or ids.
struct SkillWappingTable {
    SkillTable table;
    std::vector<int> targetId;
};

// "skill_directinggroup.csv"
struct SkillDirectingGroupTable {
    int index = 0;
    std::vector<int> directingGroup;
    int operationEffect = 0;  // effect
    int targetingSound = 0;   // sound
    int operationSound = 0;   // sound
    DESCRIBE(SkillDirectingGroupTable, engine::NoBase, index, directingGroup, operationEffect, targetingSound,
             operationSound)
};

// "skill_directing.csv"
struct SkillDirectingTable {
    int index = 0;
    int backgroundIndex = 0;
    float intervalTime = 0;
    float nextActionTime = 0;
    float closeTime = 0;
    std::string resourcePath;
    DESCRIBE(SkillDirectingTable, engine::NoBase, index, backgroundIndex, intervalTime, nextActionTime,
             closeTime, resourcePath)
};

namespace GameTableManager {

void LoadSkillTable();
void WrapperSkillTable();
// Texts that can't be read become 0.
std::vector<int> EnumParser(const engine::EnumInfo& type, std::span<const std::string> str);
std::vector<int> intParser(std::span<const std::string> str);
Row<SkillWappingTable> GetSkillWappingTable(int index);

}  // namespace GameTableManager

}  // namespace game
