#pragma once

#include <gtest/gtest.h>

#include <vector>

#include "engine/core/Runtime.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/platform/Settings.h"
#include "game/net/GameAccountManager.h"
#include "game/player/CachingManager.h"
#include "game/player/PlayerAnswers.h"
#include "game/services/Moments.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"

namespace game {

// A player who lives in UTC and has just started the game, on a clock that tests set.
struct PlayerState : testing::Test {
    PlayerState() {
        GameAccountManager::Instance().SetAccount(1);
        GameTableManager::SetConfiguration(MakeRow(conf));
        time.StartTime();
    }

    void SetUtc(std::int64_t seconds) { runtime.clock.SetUtcMilliseconds(seconds * 1000); }
    std::int64_t Now() const { return time.GetCurrentServerTimeLong(); }
    template <class T>
    static void Table(const std::vector<T>& rows) {
        GameTableManager::AddRows<T>(rows);
    }

    engine::MemoryFiles disk;
    engine::Settings settings{disk};
    engine::Runtime runtime;
    PlayerAnswers answers;
    ContentsConfiguration conf{.heartMax = 5, .heartRegen = 1800, .heartUnlimit = 20, .adRemove = 21};
    TimeManager& time = *TimeManager::Instance();
    GamePlayFile& state = CachingManager::GameCache();
};

}  // namespace game
