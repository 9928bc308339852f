#include "game/tables/SkillTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<SkillTable, SkillDirectingGroupTable, SkillDirectingTable> kClasses;

}  // namespace
}  // namespace game
