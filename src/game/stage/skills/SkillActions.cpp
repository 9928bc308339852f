#include "game/stage/skills/SkillActions.h"

#include <utility>

#include "engine/core/Format.h"
#include "game/board/boosters/RegenBooster.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/foundation/GenericExtensions.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/stage/skills/SkillManager.h"
#include "game/stage/skills/SkillWindows.h"
#include "game/tables/ConfigurationTables.h"

namespace game {
namespace {

std::vector<BlockType> GetReplaceType(const std::vector<int>& blockIndex) {
    std::vector<BlockType> types;
    for (const int id : blockIndex) {
        const Row<BlockData> row = GameTableManager::GetBlockData(id);
        if (row && row->type != BlockType::Empty && row->type != BlockType::Hole) {
            AddIfNotContains(types, row->type);
        }
    }
    return types;
}

std::vector<BlockType> GetTileBlockType(const PuzzleBoard& board, const std::vector<int>& cells) {
    std::vector<BlockType> types;
    for (const int cell : cells) {
        const Tile* tile = board.GetCenterAvailableTile(cell);
        if (tile) AddIfNotContains(types, tile->GetBlockType());
    }
    return types;
}

}  // namespace

// --- Destroy

void SkillActionDestroy::InitOperationData() {
    mTargets = FindTargets();
    mExplodeCount = CountOf(mTargets);
}

void SkillActionDestroy::OnOperationCallback(PuzzleBoard& board) {
    mBooster.SetResolveData(board, mTargets.cells, mTargets.blocks, mExplodeCount, GetDamageEffectIndex());
    TargetingDisplay(GetPosData(mBooster.ExplosionTiles()), Later(&SkillActionDestroy::Resolve));
}

void SkillActionDestroy::Resolve() {
    PlayDamageEffectSounde();
    mBooster.Resolve(*GetCurrentPuzzleBoard(), Table().actionValue, AtEnd());
}

// --- Bomb

void SkillActionBomb::InitOperationData() {
    mInputTileArray.clear();
    switch (TargetType()) {
        case SkillTargetType::MinBlock:
        case SkillTargetType::MaxBlock:
            for (const int cell : GetMinMaxTileIndex()) {
                Tile* tile = GetCurrentPuzzleBoard()->GetTopLayerTile(cell);
                if (tile) SkillManager::Instance().AddInputData(EventSkillData(*tile));
            }
            [[fallthrough]];
        case SkillTargetType::InputLoc:
        case SkillTargetType::PastLoc: mInputTileArray = GetInputData().cells; break;
        default: break;  // chosen when it goes off
    }
}

void SkillActionBomb::OnOperationCallback(PuzzleBoard& board) {
    if (mInputTileArray.empty()) mInputTileArray = GetRandomTileIndex();
    mBooster.SetResolveData(board, mInputTileArray, Table().actionValue, GetDamageEffectIndex());
    TargetingDisplay(GetPosData(mBooster.ExplosionTiles()), Later(&SkillActionBomb::Resolve));
}

void SkillActionBomb::Resolve() {
    PlayDamageEffectSounde();
    mBooster.Resolve(*GetCurrentPuzzleBoard(), Table().targetCount, AtEnd());
}

// --- Replace

void SkillActionReplace::InitOperationData() {
    ReplaceData& data = mTempReplaceData = {};
    data.replaceCount = Table().actionValue;
    const PuzzleBoard* board = GetCurrentPuzzleBoard();
    if (!board) return;
    switch (TargetType()) {
        case SkillTargetType::RandomBlock:
            if (Table().targetSubType == SkillTargetSubType::BaseId) {
                data.blockIndex = FindTargets().blocks;
                break;
            }
            data.tileIndx = TakeSome(FindRandomTiles(true), data.replaceCount);
            break;
        case SkillTargetType::MinBlock:
        case SkillTargetType::MaxBlock:
            data.tileIndx = TakeSome(FindMinMaxTiles(true), data.replaceCount);
            break;
        case SkillTargetType::MissionBlock: return;
        case SkillTargetType::PastLoc:
            data.tileIndx = GetInputData().cells;
            data.replaceCount = static_cast<int>(data.tileIndx.size());
            break;
        default: {
            Targets targets = FindTargets();
            data.tileIndx = std::move(targets.cells);
            data.blockIndex = std::move(targets.blocks);
        }
    }
    data.replaceTypeArray =
        data.blockIndex.empty() ? GetTileBlockType(*board, data.tileIndx) : GetReplaceType(data.blockIndex);
}

void SkillActionReplace::OnOperationCallback(PuzzleBoard& board) {
    mBooster.SetResolveData(board, mTempReplaceData, GetDamageEffectIndex());
    TargetingDisplay(mBooster.GetReplaceTilePostion(), Later(&SkillActionReplace::Resolve));
}

void SkillActionReplace::Resolve() {
    PlayDamageEffectSounde();
    mBooster.Resolve(*GetCurrentPuzzleBoard(), AtEnd());
}

// --- Regen

void SkillActionRegen::OnOperationCallback(PuzzleBoard& board) {
    PlayDamageEffectSounde();
    RegenBooster().Resolve(&board, GetDamageEffectIndex(), AtEnd());
}

// --- AddTurn

void SkillActionAddTurn::InitOperationData() {
    mAddTurnCount = Table().actionValue;
    const StageTableBase* stage = PuzzleStageManager::Instance()->CurrentStage();
    const Row<SystemConfiguration> settings = GameTableManager::SystemConf();
    if (stage && stage->limitType == LimitType::Time) mAddTurnCount *= settings->exchangeTime;
}

void SkillActionAddTurn::OnDirectingSuccess(ISkillDirectingCutIn& directingWindow) {
    directingWindow.EffectLabelChange(engine::Format("+{0}", mAddTurnCount));
}

void SkillActionAddTurn::OnOperationCallback(PuzzleBoard&) {
    PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    stage.StartRoutine(stage.SkillAddTurn(mAddTurnCount, AtEnd()));
}

// --- Lock

void SkillActionShield::InitOperationData() {
    mTargets = FindTargets();
    mShieldCount = CountOf(mTargets);
}

void SkillActionShield::OnOperationCallback(PuzzleBoard& board) {
    mBooster.SetResolveData(board, mTargets.cells, mTargets.blocks, mShieldCount);
    TargetingDisplay(GetPosData(mBooster.ShieldTiles()), Later(&SkillActionShield::Resolve));
}

void SkillActionShield::Resolve() {
    PlayDamageEffectSounde();
    mBooster.Resolve(Table().actionValue, GetDamageEffectIndex(), AtEnd());
}

}  // namespace game
