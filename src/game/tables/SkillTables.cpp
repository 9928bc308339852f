#include "game/tables/SkillTables.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/foundation/Singleton.h"
#include "game/tables/BlockTables.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    TableRows<SkillWappingTable> skills;
};

const TableFiles kFiles{
    TableOf<SkillTable>("skill.csv", {{"index", "item.csv"},
                                      {"name", "text_en.csv"},
                                      {"icon", "sprites/{0}"},
                                      {"nextskill", "skill.csv"},
                                      {"actionId", "block.csv"}}),
    TableOf<SkillDirectingGroupTable>("skill_directinggroup.csv", {{"index", "skill.csv"},
                                                                   {"directingGroup", "skill_directing.csv"},
                                                                   {"operationEffect", "skill_directing.csv"},
                                                                   {"targetingSound", "sound.csv"},
                                                                   {"operationSound", "sound.csv"}}),
    TableOf<SkillDirectingTable>("skill_directing.csv", {{"backgroundIndex", "skill_directing.csv"},
                                                         {"resourcePath", "characters/{0}"}}),
};

}  // namespace

void LoadSkillTable() {
    kFiles.Load();
    WrapperSkillTable();
}

void WrapperSkillTable() {
    TableRows<SkillWappingTable>& skills = Derived::Instance().skills;
    skills.Clear();
    for (const auto& [index, row] : RowsOf<SkillTable>()) {
        SkillWappingTable skill{*row, {}};
        switch (row->targetSubType) {
            case SkillTargetSubType::BlockSubType:
                skill.targetId = EnumParser(engine::EnumOf<BlockSubType>(), row->targetValue);
                break;
            case SkillTargetSubType::BlockMainType:
                skill.targetId = EnumParser(engine::EnumOf<BlockType>(), row->targetValue);
                break;
            default: skill.targetId = intParser(row->targetValue);
        }
        skills.Set(index, MakeRow(std::move(skill)));
    }
}

std::vector<int> EnumParser(const engine::EnumInfo& type, std::span<const std::string> str) {
    std::vector<int> values;
    for (const std::string& name : str) {
        values.push_back(static_cast<int>(type.Find(engine::Trim(name)).value_or(0)));
    }
    return values;
}

std::vector<int> intParser(std::span<const std::string> str) {
    std::vector<int> values;
    for (const std::string& text : str) values.push_back(engine::ReadNumber<int>(text).value_or(0));
    return values;
}

Row<SkillWappingTable> GetSkillWappingTable(int index) {
    return Derived::Instance().skills.Get(index);
}
}  // namespace game::GameTableManager
