#include "game/board/play/FxPools.h"

#include "engine/core/SceneObject.h"
#include "game/board/BoardHost.h"
#include "game/tables/ResourceTables.h"

namespace game {

void FxPools::Initialize(const Level&) {
    const auto trail = GameTableManager::GetNullableData<EffectTable>(RainbowTrailFx);
    if (trail && trail->poolCount > 0) {
        BoardHost::Get().AddEffectPool(Object(), trail->poolCount, RainbowTrailFx);
    }
}

engine::SceneObject* FxPools::GetPoolOrInstanceObject(int effectIndex) {
    engine::SceneObject* effect = BoardHost::Get().GetEffect(effectIndex, Object());
    if (effect && effect->Parent() != &Object()) effect->SetParent(&Object());
    return effect;
}

void FxPools::Reset() {
    BoardHost::Get().ResetEffectPools();
}

}  // namespace game
