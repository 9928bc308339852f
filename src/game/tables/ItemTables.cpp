#include "game/tables/ItemTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<ItemTable, PieceTable, GachaTable, PackageTable, ShopTable> kClasses;

}  // namespace
}  // namespace game
