#pragma once

#include <memory>
#include <vector>

#include "game/tables/SkillTables.h"

namespace game {

class PuzzleBoard;
class Tile;

// What a skill's action says about the blocks that may be picked for it.
class SkillInputBase {
  public:
    explicit SkillInputBase(const SkillTable& table) : mSkillTable(table) {}
    virtual ~SkillInputBase() = default;

    static std::unique_ptr<SkillInputBase> CreateClass(const SkillTable& table);

    virtual bool AvailableInput(const Tile& /*tile*/) const { return true; }
    virtual std::vector<Tile*> GetExplosionList(const PuzzleBoard& /*board*/) const { return {}; }
    virtual bool IsPartitionHighlight() const { return false; }

  protected:
    SkillTable mSkillTable;
};

class SkillInputBomb final : public SkillInputBase {
  public:
    using SkillInputBase::SkillInputBase;
    bool AvailableInput(const Tile& tile) const override;
    std::vector<Tile*> GetExplosionList(const PuzzleBoard& board) const override;  // of what is picked now
    bool IsPartitionHighlight() const override;
};

class SkillInputDestory final : public SkillInputBase {
  public:
    using SkillInputBase::SkillInputBase;
    bool AvailableInput(const Tile& tile) const override;
};

}  // namespace game
