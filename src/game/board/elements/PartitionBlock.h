#pragma once

#include <vector>

#include "game/board/play/Tile.h"

namespace game {

// A wall on the edge between two cells. It stays where it is, and any damage breaks it.
class PartitionBlock final : public Tile {
  public:
    DESCRIBE(PartitionBlock, Tile)

    bool IsPartition() const override { return true; }
    bool IsMoveable() const override { return false; }
    bool IsMatchable() const override { return false; }
    bool IsExistUpperTile() const override { return false; }
    Tile* GetExistUpperTile(bool) const override { return nullptr; }
    int GetLayerSortingOrder() const override;  // as the blocks beside it

    bool ExplodeDamage(int) override { return true; }

    // `position`: that of its cell.
    void SetPosition(engine::Vector3 position) override;

    // None of this suits a wall.
    void AttachMatchEffect(engine::SceneObject&) override {}
    void ShowMatchingFx(float) override {}
    void ShowBoosterFx(float) override {}
    void ExplodeLocked() override {}
    void ExplodeUnlocked() override {}
    void ExplodeNearTiles(std::vector<Tile*>&) override {}
    void PlaySpawn(bool, bool) override {}
    void SetDamageEffect(int) override {}
    void DamageEffectShow() override {}
};

}  // namespace game
