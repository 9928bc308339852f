#include "simulator/SimulateTurn.h"

#include <algorithm>

#include "game/board/boosters/BombBooster.h"
#include "game/board/boosters/DartBooster.h"
#include "game/board/boosters/RegenBooster.h"
#include "game/board/boosters/ReplaceBooster.h"
#include "game/board/boosters/ShieldBooster.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/matches/PuzzleSuggest.h"

namespace game {

SimulateTurn::SimulateTurn(PuzzleBoard& board, engine::Random& choices) : mBoard(board), mChoices(choices) {
    FindSwaps();
    FindSpecialActions();
}

void SimulateTurn::FindSwaps() {
    for (const Swap& swap : mBoard.CurrentSuggest()->GetMatchableColorSwaps()) {
        Tile* tile = swap.tileA.Get();
        Tile* other = swap.tileB.Get();
        if (!other) {
            mMoves.push_back({SimulateMove::Kind::Push, tile, nullptr, swap.tx, swap.ty});
            continue;
        }
        // A swap that matches on both sides is listed twice.
        const bool isKnown = std::ranges::any_of(
            mMoves, [&](const SimulateMove& move) { return move.tile == other && move.other == tile; });
        if (!isKnown) mMoves.push_back({SimulateMove::Kind::Swap, tile, other, other->mX, other->mY});
    }
}

void SimulateTurn::FindSpecialActions() {
    for (Tile* tile : mBoard.CenterLayer()) {
        if (!IsBlockSelectExplode(tile) || !IsBlockSwapMatchable(tile)) continue;
        const int x = tile->mX, y = tile->mY;
        mMoves.push_back({SimulateMove::Kind::Tap, tile, nullptr, x, y});
        for (const auto& [toX, toY] : {std::pair(x + 1, y), {x, y + 1}, {x - 1, y}, {x, y - 1}}) {
            Tile* other = mBoard.GetCenterAvailableTile(toX, toY);
            if (!IsBlockMoveable(other) || mBoard.IsWallTile(GetDirection(tile, toX, toY), x, y)) continue;
            if (!ComboDetector().GetCombo(*other, *tile)) continue;
            const bool isPair = IsAvailableSpecialBlock(other);
            if (isPair && (toX < x || toY < y)) continue;  // the other one has listed it
            const bool isRainbowMix =
                tile->GetBlockType() == BlockType::Rainbow && GetMatchBlockColor(other) != BlockColor::None;
            const auto kind = isPair || isRainbowMix ? SimulateMove::Kind::Mix : SimulateMove::Kind::Explode;
            mMoves.push_back({kind, tile, other, toX, toY});
        }
    }
}

bool SimulateTurn::Play(const SimulateMove& move) {
    if (move.IsSpecialAction()) ++specialActions;
    switch (move.kind) {
        case SimulateMove::Kind::Tap: mBoard.HandleSelected(move.tile); break;
        case SimulateMove::Kind::Push: mBoard.HandleEmptyTileInput(*move.tile, move.x, move.y); break;
        default: mBoard.SwapTiles(*move.other, *move.tile);
    }
    return true;
}

bool SimulateTurn::UseItem() {
    ++usedItems;
    UseSomeBooster(mBoard, mChoices);
    return true;
}

void UseSomeBooster(PuzzleBoard& board, engine::Random& random) {
    std::vector<int> cells;
    for (int i = random.Range(0, 4); i > 0; --i) {
        cells.push_back(random.Range(-1, board.CurrentLevel()->GetTileCount() + 1));
    }
    switch (random.Range(0, 5)) {
        case 0: {
            BombBooster bomb;
            bomb.SetResolveData(board, cells, random.Range(0, 11), 0);
            return bomb.Resolve(board, random.Range(0, 4), {});
        }
        case 1: {
            DartBooster dart;
            dart.SetResolveData(board, cells, {1, 3, 101, 107, 201, 211}, 3, 0);
            return dart.Resolve(board, random.Range(0, 4), {});
        }
        case 2: {
            ReplaceBooster replace;
            replace.SetResolveData(board, {{}, 3, cells, {1, 2, 5}, {101, 104, 107, 111, 121}}, 0);
            return replace.Resolve(board, {});
        }
        case 3: {
            ShieldBooster shield;
            shield.SetResolveData(board, cells, {1, 101, 106, 107}, 3);
            return shield.Resolve(random.Range(1, 3), 0, {});
        }
        default: return RegenBooster().Resolve(&board, 0, {});
    }
}

}  // namespace game
