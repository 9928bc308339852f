#pragma once

#include <memory>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/board/level/LevelSpawners.h"

namespace game {

class Level;
class ObjectPool;
class PuzzleBoard;
class TileSpawner;
struct LevelCache;

// What is kept of a spawner when its stage is interrupted.
struct SpawnerCache {
    virtual ~SpawnerCache() = default;
    virtual void Update(const TileSpawner& spawner);

    int index = 0;
    int group = 0;
    DESCRIBE(SpawnerCache, engine::NoBase, index, group)
};

// Puts new blocks on the cells of one spawner group.
class TileSpawner {
  public:
    explicit TileSpawner(PuzzleBoard& board) : CurrentBoard(board) {}
    virtual ~TileSpawner() = default;
    TileSpawner(const TileSpawner&) = delete;
    TileSpawner& operator=(const TileSpawner&) = delete;

    static std::unique_ptr<TileSpawner> CreateSpawner(PuzzleBoard& board, const LevelSpawner* entry);
    static std::vector<std::unique_ptr<TileSpawner>> CreateSpawnersFromLevel(const Level& level,
                                                                             PuzzleBoard& board);
    static std::vector<std::unique_ptr<TileSpawner>> CreateSpawnersFromCache(const Level& level,
                                                                             PuzzleBoard& board,
                                                                             const LevelCache& levelCache);

    virtual void Initialize(const Level& level, const LevelSpawner& spawner, int index);
    // With the record of an interrupted stage; none: as new.
    virtual bool InitializeFromCache(const Level& level, const LevelSpawner& spawner, int index,
                                     const SpawnerCache* cache);
    virtual std::unique_ptr<SpawnerCache> CreateCache() const;
    virtual void Destroy() {}

    virtual bool IsAccumulateEmptyTiles() const { return false; }  // wants emptied cells to be counted
    virtual ObjectPool* AllocSpawnBlockPool(int blockID, int poolCount);
    virtual bool IsAvailable() const = 0;
    virtual bool CreateTiles() = 0;                   // whether it made any
    virtual bool IsDynamic() const { return false; }  // brings blocks while the board runs

    int GetPriority() const { return CurrentLevelSpawner ? CurrentLevelSpawner->priority : 10; }
    int GetGroupID() const { return CurrentLevelSpawner ? CurrentLevelSpawner->groupID : 0; }
    const std::vector<int>* GetGroupRanges(int groupID) const;  // the cells of a group, or nothing

    int Index = 0;  // among the spawners of its level
    PuzzleBoard& CurrentBoard;
    const LevelSpawner* CurrentLevelSpawner = nullptr;

  protected:
    const Level* mCurrentLevel = nullptr;
};

class DynamicBlockSpawner : public TileSpawner {
  public:
    using TileSpawner::TileSpawner;
    bool IsAvailable() const override { return false; }
    bool CreateTiles() override { return false; }
    bool IsDynamic() const final { return true; }
};

}  // namespace game
