#include "game/board/PuzzleConfiguration.h"

#include <algorithm>

namespace game {

PuzzleConfiguration& PuzzleConfiguration::Instance() {
    static PuzzleConfiguration instance;
    return instance;
}

void PuzzleConfiguration::Initialize() {
    for (float* time : {&mEaseInBlockDragMovementTime, &mEaseOutBlockDragMovementTime}) {
        *time = std::clamp(*time, 0.01f, 10.0f);
    }
}

}  // namespace game
