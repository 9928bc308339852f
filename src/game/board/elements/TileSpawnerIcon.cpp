#include "game/board/elements/TileSpawnerIcon.h"

#include "engine/assets/AssetSource.h"
#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/motion/Animator.h"
#include "engine/render/Picking.h"
#include "game/board/elements/ObstacleBlock.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/view/PuzzleCoreConstants.h"
#include "game/board/view/TileTextRenderer.h"
#include "game/tables/GameTableManager.h"

namespace game {
namespace {

const engine::DescribedClasses<TileSpawnerIcon, TileGoalPostIcon> kClasses;

// The look of a new block of this kind.
void ShowFirstStep(const Tile& tile, const BlockData& row) {
    const int look = GetTransitionAnimStep(row, 1);
    auto* animator = tile.Object().GetComponentInChildren<engine::Animator>(true);
    if (!dynamic_cast<const ObstacleBlock*>(&tile) || !animator || look <= 0) return;
    animator->SetTrigger("Reset");
    animator->SetInteger("TransitionStep", look);
}

}  // namespace

void TileSpawnerIcon::Initialize(const TileSpawner&, int blockID) {
    mIconObject = CreateBlockIconObject(blockID);
}

engine::SceneObject* TileSpawnerIcon::CreateBlockIconObject(int blockID) {
    const Row<BlockData> row = GameTableManager::GetBlockData(blockID);
    if (!row || !mIconAnchor) return nullptr;
    const auto prefab =
        engine::AssetSource::Get().Find<engine::Template>("tiles/prefabs/" + row->resource + ".prefab");
    if (!prefab) return nullptr;
    engine::SceneObject& icon = prefab->Create(mIconAnchor.Get());
    Tile* tile = icon.GetComponent<Tile>();
    if (!tile) return &icon;

    tile->SetSprites();
    tile->SetSorting(TileTopLayerSortingOrder);
    ShowFirstStep(*tile, *row);
    tile->Component::Destroy();
    if (auto* box = icon.GetComponent<engine::PickBox>()) box->Destroy();
    if (auto* text = icon.GetComponentInChildren<TileTextRenderer>(true)) text->Object().SetActive(false);
    return &icon;
}

void TileSpawnerIcon::Destroy() {
    if (mIconObject) mIconObject->Destroy();
    mIconObject = nullptr;
}

}  // namespace game
