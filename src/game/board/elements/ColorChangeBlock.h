#pragma once

#include "engine/core/OrderedMap.h"
#include "game/board/elements/ColorBlock.h"
#include "game/board/play/BusyHold.h"

namespace game {

struct ColorChangeTileCache : TileCache {
    void Update(const Tile& tile) override;

    BlockColor color = BlockColor::Blue;
    DESCRIBE(ColorChangeTileCache, TileCache, color)
};

// A colour block that takes another colour after every move of the player. It counts twice: as itself and as
// a plain block of its colour.
class ColorChangeBlock final : public ColorBlock {
  public:
    DESCRIBE(ColorChangeBlock, ColorBlock)

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    void CreateFromCache(PuzzleBoard& board, const TileCache& cache) override;
    std::unique_ptr<TileCache> CreateCache() const override;
    void UpdateGameState(GameState& state) override;
    void ShowExplosionFx() override;
    bool IsReshuffled() const override { return false; }

  protected:
    void OnDisabled() override;

  private:
    struct BlockColorData {
        engine::SceneObject* blockRoot = nullptr;  // the child that draws the colour
        engine::Animator* animator = nullptr;
        int blockID = 0;  // the plain block of the colour
    };

    void InitColorTable();
    BlockColor GetNextColor(BlockColor currentColor) const;
    void SetColor(BlockColor changeColor);
    void OnLevelPostRearranged(bool isPerformMove);
    void OnColorChangeComplete();

    engine::OrderedMap<BlockColor, BlockColorData> mColorTable;
    BusyHold mChanging;
};

}  // namespace game
