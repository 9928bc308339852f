#pragma once

#include <array>

#include "engine/core/ClassInfo.h"
#include "game/tables/BlockTables.h"

// What a level file places on the cells of its layers.

namespace game {

class Level;

inline constexpr std::array kAllLayerTypes{TileLayer::Lowest, TileLayer::Lower, TileLayer::Center,
                                           TileLayer::Upper,  TileLayer::Row,   TileLayer::Column};
inline constexpr std::array kBlockLayerTypes{TileLayer::Lowest, TileLayer::Lower, TileLayer::Center,
                                             TileLayer::Upper};
inline constexpr std::array kPartitionLayerTypes{TileLayer::Row, TileLayer::Column};  // walls

struct LevelTile {
    virtual ~LevelTile() = default;
    virtual BlockType GetBlockType() const { return BlockType::Empty; }
    bool IsHole() const { return GetBlockType() == BlockType::Hole; }
    bool IsDynamic() const;  // a rail that is laid later, during the game

    int x = 0;
    int y = 0;
    int index = 0;   // the block id; 0 in the Center layer: a hole
    int shield = 0;  // hits that the block takes before it is damaged
    int group = 0;
    DESCRIBE(LevelTile, engine::NoBase, x, y, index, shield, group)
};

struct ColorTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Normal; }

    BlockColor color = BlockColor::Blue;  // Random: any that makes no match
    DESCRIBE(ColorTile, LevelTile, color)
};

struct SpecialTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Special; }
    DESCRIBE(SpecialTile, LevelTile)
};

struct RainbowTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Rainbow; }
    DESCRIBE(RainbowTile, LevelTile)
};

struct ObstacleTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Obstacle; }
    DESCRIBE(ObstacleTile, LevelTile)
};

struct TrainHeadTile : ObstacleTile {
    int tailCount = 1;
    DESCRIBE(TrainHeadTile, ObstacleTile, tailCount)
};

struct TrainRailTile : ObstacleTile {
    bool isDynamic = false;
    DESCRIBE(TrainRailTile, ObstacleTile, isDynamic)
};

// Something to be collected, such as a picture that lies under several cells.
struct CollectTile : ObstacleTile {
    bool IsCollectInRange(int tileIndex, const Level& level) const;
    DESCRIBE(CollectTile, ObstacleTile)
};

struct PartitionTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Partition; }
    DESCRIBE(PartitionTile, LevelTile)
};

struct HoleTile : LevelTile {
    BlockType GetBlockType() const override { return BlockType::Hole; }
    DESCRIBE(HoleTile, LevelTile)
};

}  // namespace game
