#include "game/board/PuzzleConfiguration.h"

#include <algorithm>

#include "game/content/ResourcesManager.h"

namespace game {

PuzzleConfiguration& PuzzleConfiguration::Instance() {
    static PuzzleConfiguration instance;
    return instance;
}

void PuzzleConfiguration::Load() {
    const auto loaded = ResourcesManager::LoadResource<PuzzleConfiguration>("puzzle_conf", false);
    Instance() = loaded ? *loaded : PuzzleConfiguration();
    Instance().Initialize();
}

void PuzzleConfiguration::Initialize() {
    for (float* time : {&mEaseInBlockDragMovementTime, &mEaseOutBlockDragMovementTime}) {
        *time = std::clamp(*time, 0.01f, 10.0f);
    }
}

}  // namespace game
