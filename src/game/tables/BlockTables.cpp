#include "game/tables/BlockTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<BlockData, BlockMatchData, BlockMixhintData, BlockExplodeRangeData> kClasses;

}  // namespace
}  // namespace game
