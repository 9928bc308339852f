#include "game/tables/TextTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<ResourceTextTable, TextTable, ResourceFontTable, FilterTable, EuropeTable>
    kClasses;

}  // namespace
}  // namespace game
