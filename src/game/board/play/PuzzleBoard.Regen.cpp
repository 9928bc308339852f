#include "game/board/play/PuzzleBoard.h"

#include "engine/core/SceneObject.h"
#include "game/board/BoardHost.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleYieldInstruction.h"
#include "game/board/play/TileCollector.h"
#include "game/board/play/WaitWhileLevelRegen.h"
#include "game/board/play/matches/PuzzleSuggest.h"
#include "game/foundation/RunOnce.h"

// A board without a move gets new colours. The stage decides when, and shows it.

namespace game {
namespace {

constexpr float kVanishSeconds = 0.16f;
constexpr int kReshuffleSound = 10321;

}  // namespace

void PuzzleBoard::RequestRegenLevel() {
    if (mStage) mStage->StartRegenLevel();
}

bool PuzzleBoard::IsNeedRegenLevel() const {
    return mSuggest && !mSuggest->IsPossibleRandomMatch(true);
}

void PuzzleBoard::OnStartRegenLevel(engine::Callback onComplete, bool isBooster, int operationEffect,
                                    engine::Callback onStopped) {
    OnStopRegenLevel();
    mRegenStopped = std::move(onStopped);
    mRegenRoutine = StartRoutine(RegenLevelRoutine(std::move(onComplete), operationEffect, isBooster));
}

void PuzzleBoard::OnStopRegenLevel() {
    if (!IsLevelRegening()) return;
    mRegenRoutine.Stop();
    RunOnce(mRegenStopped);
}

engine::Routine PuzzleBoard::RegenLevelRoutine(engine::Callback onComplete, int operationEffect,
                                               bool isBooster) {
    co_await PuzzleYieldInstruction::WaitWhileApplyGravitySync(this);
    BusyHold rearranging = Hold(PBCondiType::Rearranging);
    const int marks =
        IsValidCollectEvent() ? static_cast<int>(EventBlockCollector(*this).Collect(true).size()) : 0;

    if (isBooster || IsNeedRegenLevel()) {
        BoardHost::Get().PlaySound(kReshuffleSound);
        for (Tile* tile : CenterLayer()) {
            if (IsBlockMoveable(tile)) tile->PlayAnimation(BlockAnimType::Kill, BlockAnchor::Left);
        }
        co_await engine::Seconds(kVanishSeconds);
    }
    bool isRegenCompleted = false;
    auto onRegen = [&](bool completed, const std::vector<Tile*>& tiles) {
        isRegenCompleted = completed;
        if (operationEffect <= 0) return;
        for (Tile* tile : tiles) {
            BoardHost::Get().CreateSkillEffectPrefab(operationEffect, tile->Object().Position());
        }
    };
    WaitWhileLevelRegen(*this, std::move(onRegen), isBooster);
    if (isRegenCompleted) {
        co_await PlaySpawnAnimRoutine(0);
        ReplaceCollectEvent(marks);
    }
    rearranging.Release();
    mRegenRoutine = {};
    if (onComplete) onComplete();
}

void PuzzleBoard::OnEndRegenLevel() {
    if (!HandleDetectMatches() && mSuggest) mSuggest->OnEndRegenLevel();
}

}  // namespace game
