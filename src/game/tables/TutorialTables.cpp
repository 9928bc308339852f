#include "game/tables/TutorialTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<TutorialTable, TutorialStepTable, TutorialStoryTable, TutorialPageTable>
    kClasses;

}  // namespace
}  // namespace game
