#include "game/media/AniEvent.h"

#include "game/media/EffectManager.h"

namespace game {

void AniEvent::ShowEffect(int effectId) {
    EffectManager::Instance()->GetPoolOrInstanceObject(effectId);
}

void AniEvent::ShowEffectAttachParent(int effectId) {
    engine::SceneObject* effect = EffectManager::Instance()->GetPoolOrInstanceObject(effectId, &Object());
    if (effect) effect->SetLocalRotation({});
}

void AniEvent::ShowEffectAttachParentScale(int effectId) {
    engine::SceneObject* effect = EffectManager::Instance()->GetPoolOrInstanceObject(effectId, &Object());
    if (!effect) return;
    effect->SetLocalRotation({});
    effect->SetLocalScale({1, 1, 1});
}

}  // namespace game
