#include "game/board/play/PuzzleYieldInstruction.h"

#include "engine/core/Runtime.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"

namespace game {
namespace {

bool IsMoving(const PuzzleBoard& board) {
    constexpr PBCondiType kMoving = PBCondiType::Rearranging | PBCondiType::ApplyGravity |
                                    PBCondiType::MatchDetected | PBCondiType::TileExploed |
                                    PBCondiType::TileSwapping;
    if (board.HasPBCondition(kMoving) || board.CurrentlyMatching()) return true;
    return board.CurrentPuzzleGrid() && board.CurrentPuzzleGrid()->IsExistRearrangingTile();
}

const engine::Clock& Clock() {
    return engine::Runtime::Get().clock;
}

}  // namespace

engine::Routine PuzzleYieldInstruction::WaitWhileRegenSync(Board board) {
    co_await engine::Until([&board] { return !board || !board->IsLevelRegening(); });
}

engine::Routine PuzzleYieldInstruction::WaitWhileRearrangingSync(Board board, Waited callback) {
    const engine::Nanoseconds start = Clock().GameTime();
    co_await engine::Until([&board] { return !board || !board->CurrentlyRearranging(); });
    if (callback) callback(engine::ToSeconds(Clock().GameTime() - start));
}

engine::Routine PuzzleYieldInstruction::WaitWhileApplyGravitySync(Board board, Waited callback) {
    const engine::Nanoseconds start = Clock().GameTime();
    co_await engine::NextFrame();
    co_await engine::Until([&board] { return !board || !IsMoving(*board); });
    co_await engine::NextFrame();
    if (callback) callback(engine::ToSeconds(Clock().GameTime() - start));
}

engine::Routine PuzzleYieldInstruction::WaitWhilePauseSync() {
    co_await engine::Until([] { return !Clock().IsPaused(); });
}

engine::Routine PuzzleYieldInstruction::WaitUnlessSkiped(Board board, float seconds) {
    if (!board || !board->CurrentlyAwardingSkiped()) co_await engine::Seconds(seconds);
}

}  // namespace game
