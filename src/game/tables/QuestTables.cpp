#include "game/tables/QuestTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<QuestBaseTable, QuestTable> kClasses;

}  // namespace
}  // namespace game
