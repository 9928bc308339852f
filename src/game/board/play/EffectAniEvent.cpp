#include "game/board/play/EffectAniEvent.h"

#include "game/board/play/PuzzleCamera.h"
#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"

namespace game {

void EffectAniEvent::CreateEffect(int effectId) {
    engine::SceneObject* effect = EffectManager::Instance()->GetPoolOrInstanceObject(effectId);
    if (effect) effect->SetPosition(Object().Position());
}

void EffectAniEvent::PlaySound(int soundId) {
    SoundManager::Instance()->PlaySound(soundId);
}

void EffectAniEvent::OnCameraShakeEvent(int index) {
    PuzzleCamera::DOCameraShake(index);
}

}  // namespace game
