#include "game/board/elements/TrainRailBlock.h"

#include <algorithm>
#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/render/SpriteRenderer.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/content/SpriteExtensions.h"

namespace game {
namespace {

const engine::DescribedClasses<TrainRailBlock> kClasses;

// Which picture joins these sides, and by how many degrees it is turned anticlockwise.
struct Piece {
    BlockAnchor joins;
    const char* picture;
    float turn;
};
constexpr Piece kPieces[] = {
    {BlockAnchor::Left | BlockAnchor::Right, "straight", 0},
    {BlockAnchor::Top | BlockAnchor::Bottom, "straight", 90},
    {BlockAnchor::BottomRight, "curve", 0},
    {BlockAnchor::TopRight, "curve", 90},
    {BlockAnchor::TopLeft, "curve", 180},
    {BlockAnchor::BottomLeft, "curve", 270},
    {BlockAnchor::Right, "end", 0},
    {BlockAnchor::Top, "end", 90},
    {BlockAnchor::Left, "end", 180},
    {BlockAnchor::Bottom, "end", 270},
};

}  // namespace

void TrainRailBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                            TileLayer layer) {
    ObstacleBlock::Create(board, x, y, index, group, shield, layer);
    JoinRail();
}

void TrainRailBlock::JoinRail() {
    const Level& level = *Board->CurrentLevel();
    for (const auto& [group, rail] : level.trainRailGroups) {
        const auto here = std::ranges::find(rail, GetCoord());
        if (here == rail.end() || !Sprite) continue;
        BlockAnchor joins = BlockAnchor::Center;
        const auto join = [&](int cell) {
            const auto [x, y] = level.PlaceOf(cell);
            joins = joins | GetDirection(this, x, y);
        };
        if (here != rail.begin()) join(*(here - 1));
        if (here + 1 != rail.end()) join(*(here + 1));
        const Piece* piece = std::ranges::find(kPieces, joins, &Piece::joins);
        if (piece == std::end(kPieces)) return;
        SetBlockSprite(Sprite, TileData.resource + "-" + piece->picture);
        Sprite->Object().SetLocalEuler({0, 0, piece->turn});
        return;
    }
}

}  // namespace game
