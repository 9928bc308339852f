#pragma once

#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"

// The entries of a level file that bring new blocks to groups of cells. TileSpawner makes spawners of them.

namespace game {

struct LevelSpawner {
    virtual ~LevelSpawner() = default;
    virtual std::string ToText() const { return {}; }

    int groupID = 0;   // a key of the level's spawnerGroups
    int priority = 1;  // the smaller one comes first
    DESCRIBE(LevelSpawner, engine::NoBase, groupID, priority)
};

// Most of the kinds that bring blocks while the board runs.
struct DynamicLevelSpawner : LevelSpawner {
    DESCRIBE(DynamicLevelSpawner, LevelSpawner)
};

struct ColorLevelSpawner : DynamicLevelSpawner {
    std::string ToText() const override;
    DESCRIBE(ColorLevelSpawner, DynamicLevelSpawner)
};

struct AssignmentLevelSpawner : DynamicLevelSpawner {
    std::string ToText() const override;
    bool IsGoalCollectBlock() const;

    bool showIcon = true;
    int blockID = 0;
    int chargingNumber = 10;
    int maxSpawnCount = 10;
    int activityLimitCount = 10;
    DESCRIBE(AssignmentLevelSpawner, DynamicLevelSpawner, showIcon, blockID, chargingNumber, maxSpawnCount,
             activityLimitCount)
};

struct ClimbLevelSpawner : DynamicLevelSpawner {
    std::string ToText() const override;

    bool isStarted = false;
    int blockID = 0;
    int spawnTileCount = 1;
    int spawnTurnCount = 1;
    int activityLimitCount = 1;
    DESCRIBE(ClimbLevelSpawner, DynamicLevelSpawner, isStarted, blockID, spawnTileCount, spawnTurnCount,
             activityLimitCount)
};

struct GeneratorLevelSpawner : DynamicLevelSpawner {
    std::string ToText() const override;

    int blockID = 0;
    int maxSpawnCount = 10;
    DESCRIBE(GeneratorLevelSpawner, DynamicLevelSpawner, blockID, maxSpawnCount)
};

struct RandomLevelSpawner : LevelSpawner {
    std::string ToText() const override;
    std::vector<int> GetBlocks(int cellCount) const;  // at most one for each cell, not shuffled yet

    int mainBlockID = 0;
    int mainBlockCount = 1;
    std::vector<int> subBlockIDs;
    DESCRIBE(RandomLevelSpawner, LevelSpawner, mainBlockID, mainBlockCount, subBlockIDs)
};

struct ProliferationLevelSpawner : LevelSpawner {
    std::string ToText() const override;

    int blockID = 0;
    int proliferationCount = 1;
    DESCRIBE(ProliferationLevelSpawner, LevelSpawner, blockID, proliferationCount)
};

struct TrainRailLevelSpawner : LevelSpawner {
    std::string ToText() const override;

    int itemBlockID = 0;
    DESCRIBE(TrainRailLevelSpawner, LevelSpawner, itemBlockID)
};

// One cell of a spawner, as tools that build levels list them (PuzzleLevelExtension.h).
struct LevelSpawnerData {
    LevelSpawnerData(int tile, bool icon) : iconCheck(icon), tileIndex(tile) {}

    bool iconCheck;  // an icon there shows the block that it brings
    int tileIndex;
};

}  // namespace game
