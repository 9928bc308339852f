#include "simulator/SimulateItems.h"

#include <algorithm>
#include <string>

#include "engine/core/Log.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/boosters/BombBooster.h"
#include "game/board/boosters/DartBooster.h"
#include "game/board/boosters/RegenBooster.h"
#include "game/board/boosters/ReplaceBooster.h"
#include "game/board/level/Level.h"
#include "game/tables/SkillTables.h"
#include "simulator/MoveRating.h"

namespace game {
namespace {

constexpr int kLastMoves = 3;

std::vector<Tile*> FindHits(const PuzzleBoard& board, const SkillTable& skill, int cell) {
    if (skill.action == SkillActionType::Bomb) {
        return BombBooster::GetExplosiveArea(board, std::vector{cell}, skill.actionValue);
    }
    return {Booster::GetHitTile(board, cell)};
}

std::vector<int> FindBestCell(PuzzleBoard& board, const SkillTable& skill) {
    MoveRating rating(board);
    int best = 0;
    float most = -1;
    for (int cell = 0; cell < board.CurrentLevel()->GetTileCount(); ++cell) {
        const float value = rating.RateBlast(FindHits(board, skill, cell));
        if (value <= most) continue;
        best = cell;
        most = value;
    }
    return {best};
}

void Use(PuzzleBoard& board, const SkillTable& skill) {
    switch (skill.action) {
        case SkillActionType::Destroy: {
            DartBooster booster;
            booster.SetResolveData(board, FindBestCell(board, skill), {}, skill.actionValue, 0);
            return booster.Resolve(board, skill.actionValue, {});
        }
        case SkillActionType::Bomb: {
            BombBooster booster;
            booster.SetResolveData(board, FindBestCell(board, skill), skill.actionValue, 0);
            return booster.Resolve(board, skill.targetCount, {});
        }
        case SkillActionType::Replace: {
            ReplaceBooster booster;
            booster.SetResolveData(
                board, ReplaceBooster::SomeFruits(board, skill.actionValue, skill.actionId, {}), 0);
            return booster.Resolve(board, engine::Callback());
        }
        case SkillActionType::Regen: return RegenBooster().Resolve(&board, 0, {});
        case SkillActionType::AddTurn: {
            IPuzzleStage& stage = *board.CurrentPuzzleStage();
            return stage.SetLimit(stage.CurrentLimit() + skill.actionValue);
        }
        default: engine::LogError("Item " + std::to_string(skill.index) + " can't be simulated");
    }
}

}  // namespace

bool SimulateItems::UseNext(PuzzleBoard& board) {
    const bool isLate = MoveRating::MovesLeft(board) <= kLastMoves;
    const auto next = std::ranges::find_if(mLeft, [isLate](int item) {
        const auto skill = GameTableManager::GetNullableData<SkillTable>(item);
        return isLate || !skill || skill->action == SkillActionType::Replace;
    });
    if (next == mLeft.end()) return false;
    const int item = *next;
    mLeft.erase(next);
    const auto skill = GameTableManager::GetNullableData<SkillTable>(item);
    if (!skill) {
        engine::LogError("There is no item " + std::to_string(item));
        return false;
    }
    Use(board, *skill);
    return true;
}

}  // namespace game
