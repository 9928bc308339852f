#include "game/tables/StoryTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<StoryTable, OvaTable> kClasses;

}  // namespace
}  // namespace game
