#include "game/tables/CollectionTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<CollectGroupTable, CollectGoodsTable, CollectPieceTable> kClasses;

}  // namespace
}  // namespace game
