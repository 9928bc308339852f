#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "game/tables/BlockTables.h"

namespace game {

// Praise for a strong move, in large letters over the board.
class UIPuzzleCompliment final : public engine::Component {
  public:
    std::vector<engine::Ref<engine::SceneObject>> mComplimentGroup;  // good, great, excellent, awesome
    DESCRIBE(UIPuzzleCompliment, engine::Component, mComplimentGroup)

    void PlayAnimation(ComplimentType playType);
    void StopAnimation();
    bool IsPlaying() const;
};

}  // namespace game
