#pragma once

namespace game {

class Tile;

// An item or a skill that waits for the player to pick a block.
class IBoosterInput {
  public:
    virtual ~IBoosterInput() = default;

    virtual bool InputAvaliave(const Tile& tile) const = 0;  // whether it accepts this block
    virtual bool IsPartitionHighlight() const = 0;           // whether walls are highlighted, too
    virtual void OnInput(Tile& tile) = 0;                    // the player picked this block
};

}  // namespace game
