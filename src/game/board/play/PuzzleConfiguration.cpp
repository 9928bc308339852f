#include "game/board/play/PuzzleConfiguration.h"

#include <algorithm>

#include "game/content/ResourcesManager.h"

namespace game {

PuzzleConfiguration& PuzzleConfiguration::Instance() {
    static PuzzleConfiguration instance;
    return instance;
}

PuzzleConfiguration& PuzzleConfiguration::Load() {
    const auto loaded = ResourcesManager::LoadResource<PuzzleConfiguration>("puzzle_conf", false);
    Instance() = loaded ? *loaded : PuzzleConfiguration();
    Instance().Initialize();
    return Instance();
}

void PuzzleConfiguration::Initialize() {
    for (float* time : {&mEaseInBlockDragMovementTime, &mEaseOutBlockDragMovementTime}) {
        *time = std::clamp(*time, 0.01f, 10.0f);
    }
}

void PuzzleConfiguration::Copy(const PuzzleConfiguration& config) {
    mEaseInBlockDragMovementTime = config.mEaseInBlockDragMovementTime;
    mEaseInBlockDragMovementCurve = config.mEaseInBlockDragMovementCurve;
    mEaseOutBlockDragMovementTime = config.mEaseOutBlockDragMovementTime;
    mEaseOutBlockDragMovementCurve = config.mEaseOutBlockDragMovementCurve;
}

}  // namespace game
