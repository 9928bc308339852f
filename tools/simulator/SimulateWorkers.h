#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "simulator/AIPatterns.h"
#include "simulator/PuzzleSimulateAnalytics.h"

namespace game {

// Stages to be judged, each by all players.
struct SimulateRequest {
    std::vector<int> stages;  // their rows
    std::vector<int> players{AIPatternGoalData::kWeak, AIPatternGoalData::kMiddling,
                             AIPatternGoalData::kStrong};  // by the moves they look at; 0 plays the hint
    int games = 200;                                       // a stage and player
    // If there are any, each plays as many games again with one of each item, and the marks of this row.
    std::vector<int> items;
    int marks = 0;
    bool hasLimit = true;  // or moves enough for everybody
    std::uint64_t seed = 1;
    int cores = 0;  // 0: all

    bool HasExtras() const { return !items.empty() || marks > 0; }
};

int CoreCount();

// Shares the games among processes, as there is one engine in each. They come stage by stage, player by
// player and in their order, and don't depend on the number of processes. `heard` gets all games of a stage
// and player at once, those with extras after those without: none, if it can't be played. False if a process
// came to grief.
struct SimulateSet {
    int stage, player;
    bool hasExtras;  // the items and marks that were asked for
};
using GamesHeard = std::function<void(const SimulateSet& set, const std::vector<SimulatedGame>& games)>;
bool PlayOnAllCores(const SimulateRequest& request, const GamesHeard& heard);

}  // namespace game
