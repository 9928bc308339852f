#include "game/tables/ConfigurationTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<ConfigurationData, AccountConfiguration, SystemConfiguration,
                               ContentsConfiguration>
    kClasses;

}  // namespace
}  // namespace game
