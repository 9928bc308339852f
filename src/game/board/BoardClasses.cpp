#include "engine/core/DescribeClasses.h"
#include "engine/render/SpriteRenderer.h"
#include "game/board/ColorChangeBlock.h"
#include "game/board/EffectAniEvent.h"
#include "game/board/FxPools.h"
#include "game/board/GameState.h"
#include "game/board/LevelCache.h"
#include "game/board/PuzzleBackground.h"
#include "game/board/PuzzleBoard.h"
#include "game/board/PuzzleBoardScroller.h"
#include "game/board/PuzzleCamera.h"
#include "game/board/PuzzleConfiguration.h"
#include "game/board/PuzzleSuggest.h"
#include "game/board/PuzzleTileGrid.h"
#include "game/board/TilePools.h"
#include "game/board/TileTextRenderer.h"
#include "game/content/ObjectPool.h"

// What block and board templates, and the snapshot of a stage, can name.

namespace game {
namespace {

const engine::DescribedClasses<PuzzleBoard, PuzzleBoardScroller, PuzzleCamera, PuzzleSuggest,
                               PuzzleBackground>
    kBoard;
const engine::DescribedClasses<ColorBlock, ColorChangeBlock> kBlocks;
const engine::DescribedClasses<PuzzleTileGrid, TilePools, FxPools, ObjectPool, PooledObject, EffectAniEvent,
                               TileTextRenderer>
    kParts;
const engine::DescribedClasses<LevelCache, GameState, TileCache, ColorChangeTileCache, SpawnerCache,
                               PuzzleConfiguration>
    kRecords;

}  // namespace
}  // namespace game
