#include "game/board/BoardHost.h"

#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"

namespace game {

void BoardHost::PlaySound(int soundId) {
    if (SoundManager::IsInstance()) SoundManager::Instance()->PlaySound(soundId);
}

void BoardHost::StopMusic() {
    if (SoundManager::IsInstance()) SoundManager::Instance()->StopBgmSound();
}

void BoardHost::Haptic(HapticTypes type, float delay) {
    if (VibrationManager::IsInstance()) VibrationManager::Instance()->Haptic(type, delay);
}

engine::SceneObject* BoardHost::CreateSkillEffectPrefab(int index, engine::Vector3 position) {
    if (!EffectManager::IsInstance()) return nullptr;
    engine::SceneObject* effect = EffectManager::Instance()->CreateSkillEffectPrefab(index);
    if (effect) effect->SetPosition(position);
    return effect;
}

void BoardHost::AddEffectPool(engine::SceneObject& parent, int poolCount, int effectIndex) {
    if (EffectManager::IsInstance()) EffectManager::Instance()->AddPool(&parent, poolCount, effectIndex);
}

engine::SceneObject* BoardHost::GetEffect(int effectIndex, engine::SceneObject& parent) {
    if (!EffectManager::IsInstance()) return nullptr;
    return EffectManager::Instance()->GetPoolOrInstanceObject(effectIndex, &parent);
}

void BoardHost::ResetEffectPools() {
    if (EffectManager::IsInstance()) EffectManager::Instance()->EffectPoolReset();
}

}  // namespace game
