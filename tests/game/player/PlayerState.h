#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <vector>

#include "engine/core/Runtime.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/platform/Settings.h"
#include "game/net/GameAccountManager.h"
#include "game/player/CachingManager.h"
#include "game/player/PlayerAnswers.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"

namespace game {

constexpr std::int64_t kHour = 3600, kDay = 24 * kHour;

// "2026-01-05 12:00:00"
inline std::int64_t Utc(const char* text) {
    engine::DateTime::Parts parts;
    std::sscanf(text, "%d-%d-%d %d:%d:%d", &parts.year, &parts.month, &parts.day, &parts.hour, &parts.minute,
                &parts.second);
    return engine::DateTime::FromParts(parts)->ToUnixMilliseconds() / 1000;
}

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

    engine::Runtime runtime;
    engine::MemoryFiles disk;
    engine::Settings settings{runtime, disk};
    PlayerAnswers answers;
    ContentsConfiguration conf{.heartMax = 5, .heartRegen = 1800, .heartUnlimit = 20, .adRemove = 21};
    TimeManager& time = *TimeManager::Instance();
    GamePlayFile& state = CachingManager::GameCache();
};

}  // namespace game
