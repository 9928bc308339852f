#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "game/board/play/Tile.h"

namespace game {

class PuzzleBoard;

// The task that players do themselves in a lesson: `dialogue` of a step whose type is 0.
enum class TutorialTask {
    None,
    Match,       // the match that hits most obstacles, then the one that makes the best special block
    FirstMatch,  // the simplest match
    TapLine,     // a line cracker: the one that breaks a fence, if there is one
    Mix,         // two special blocks
    Item,
    Four,  // a match of this shape, if there is one
    Tee,
    Square,
    TapBomb,
    TapBee,
    Pinata,  // swapped with a fruit
};
constexpr bool IsMatch(TutorialTask task) {
    return task == TutorialTask::Match || task == TutorialTask::FirstMatch ||
           (task >= TutorialTask::Four && task <= TutorialTask::Square);
}
constexpr bool IsTap(TutorialTask task) {
    return task == TutorialTask::TapLine || task == TutorialTask::TapBomb || task == TutorialTask::TapBee;
}

// A move to be shown on the board.
class TutorialMove {
  public:
    bool Find(const PuzzleBoard& board, TutorialTask task);  // false: there is none
    bool IsPossible(const PuzzleBoard& board) const;

    const std::vector<int>& Cells() const { return mCells; }      // to drag from and to, or to tap
    const std::vector<int>& Matched() const { return mMatched; }  // including Cells()

  private:
    bool FindMatch(const PuzzleBoard& board, TutorialTask task);
    bool FindTap(const PuzzleBoard& board, TutorialTask task);
    bool FindMix(const PuzzleBoard& board);
    bool FindPinata(const PuzzleBoard& board);
    bool Take(Tile* moved, Tile* other, std::vector<int> matched);

    engine::Ref<Tile> mMoved, mOther;
    std::vector<int> mCells, mMatched;
};

}  // namespace game
