#include "game/tables/ResourceTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<ResourceUIPrefabTable, UIPrefabTable, ResourceSoundData, SoundData,
                               EffectTable, CameraShakeTable, GoodsShowWidgetTable, AvatarTable>
    kClasses;

}  // namespace
}  // namespace game
