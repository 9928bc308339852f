#include "game/board/play/BusyHold.h"

#include "game/board/play/PuzzleBoard.h"

namespace game {

BusyHold::BusyHold(PuzzleBoard& board, PBCondiType condition)
    : mBoard(&board), mCondition(condition), mLoad(board.mLoadNumber) {
    board.AddPBConditionARC(condition);
}

BusyHold::BusyHold(BusyHold&& other) noexcept
    : mBoard(std::exchange(other.mBoard, nullptr)), mCondition(other.mCondition), mLoad(other.mLoad) {}

BusyHold& BusyHold::operator=(BusyHold&& other) noexcept {
    if (this == &other) return *this;
    Release();
    mBoard = std::exchange(other.mBoard, nullptr);
    mCondition = other.mCondition;
    mLoad = other.mLoad;
    return *this;
}

void BusyHold::Release() {
    PuzzleBoard* board = std::exchange(mBoard, nullptr).Get();
    if (board && board->mLoadNumber == mLoad) board->RemovePBConditionARC(mCondition);
}

}  // namespace game
