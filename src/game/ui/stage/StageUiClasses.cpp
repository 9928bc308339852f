#include "engine/core/DescribeClasses.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"
#include "game/ui/stage/GoalSlot.h"
#include "game/ui/stage/StageEnd.h"
#include "game/ui/stage/StageScreen.h"

namespace game {

static const engine::DescribedClasses<GoalSlot, StageEnd, StageScreen> kStageUiClasses;

}  // namespace game
