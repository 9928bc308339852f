#pragma once

#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "game/board/TestBoard.h"
#include "game/board/play/LevelCache.h"

namespace game {

// A board whose game can be killed and continued from what was saved.
struct ResumedBoard : TestBoard {
    using TestBoard::TestBoard;

    void SaveAndResume() {
        LevelCache saved, read;
        ASSERT_TRUE(Board().SaveLevelCache(saved));
        const std::string text = engine::WriteJson(saved, {.isTagged = true});
        ASSERT_FALSE(engine::ReadJson(text, read, {.isTagged = true}));
        ASSERT_TRUE(Board().LoadLevelFromCache(read));
    }
};

}  // namespace game
