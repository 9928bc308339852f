#include "game/board/play/Tile.h"

#include "engine/core/SceneObject.h"
#include "engine/motion/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "game/board/BoardHost.h"
#include "game/board/play/FxPools.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/view/PuzzleCoreConstants.h"
#include "game/board/view/TileTextRenderer.h"
#include "game/content/ObjectPool.h"
#include "game/foundation/GenericExtensions.h"
#include "game/media/AutoKillPooled.h"

// What the player sees of a block: pictures, effects, animations, and its way to another cell.

namespace game {

// --- How it looks -----------------------------------------------------------------------------------------

void Tile::SetSprites() {
    if (!Sprites.empty()) return;
    Sprites = Object().GetComponentsInChildren<engine::SpriteRenderer>(true);
    if (Sprites.empty()) return;
    const int rowOffset = TileData.alignSortCheck == 1 ? mY : 0;
    for (const engine::SpriteRenderer* sprite : Sprites) {
        SortingOrders.push_back(rowOffset + sprite->sortingOrder);
    }
    Sprite = Sprites.front();
}

void Tile::SetPosition(engine::Vector3 position) {
    Object().SetPosition(position);
}

void Tile::SetRotation(engine::Quaternion rotation) {
    Object().SetRotation(rotation);
}

void Tile::SetSorting(int addOrder) {
    for (std::size_t i = 0; i < Sprites.size(); ++i) Sprites[i]->sortingOrder = addOrder + SortingOrders[i];
    if (ShieldText) ShieldText->SetSortingOrder(addOrder);
}

void Tile::SetSortingLayer(int layerID) {
    for (engine::SpriteRenderer* sprite : Sprites) sprite->sortingLayer = layerID;
    if (ShieldText) ShieldText->SetSortingLayer(layerID);
}

void Tile::SetHighlight(bool on) {
    SetSorting(GetLayerSortingOrder() + (on ? TileLayerSortingOrder : 0));
}

void Tile::SetBoosterHighlight(bool on) {
    if (!HasFlag(TileFlags::Visible)) return;
    SetSorting(GetLayerSortingOrder() + (on ? SpecialExplodeSortingOrder : 0));
    SetSortingLayer(on ? BoosterSortingLayer : 0);
}

void Tile::SetVisible(bool visible) {
    if (Sprites.empty()) return;
    visible ? AddFlag(TileFlags::Visible) : RemoveFlag(TileFlags::Visible);
    SetSorting(visible ? GetLayerSortingOrder() : TileHideSortingOrder);
}

void Tile::SetCeiling(float height) {
    for (engine::SpriteRenderer* sprite : Sprites) sprite->ceiling = height;
}

void Tile::AttachMatchEffect(engine::SceneObject& effect) {
    AddIfNotContains(mMatchEffects, &effect);
}

void Tile::RemoveMatchEffects() {
    for (const engine::Ref<engine::SceneObject>& effect : mMatchEffects) ReturnOrDestroy(effect.Get());
    mMatchEffects.clear();
}

void Tile::PlayRowEffect(int fxIndex) {
    if (fxIndex <= 0 || !Board) return;
    Board->PlayTileEffect(fxIndex, Object().LocalPosition());
}

void Tile::ShowExplosionFx() {
    if (HasFlag(TileFlags::ExplodePlayEffect)) return;
    PlayRowEffect(GetExplodeFX(TileData, static_cast<int>(ExplodeStep::Explosion)));
    AddFlag(TileFlags::ExplodePlayEffect);
}

void Tile::ShowSpawnFx() {
    PlayRowEffect(TileData.genFX);
}

void Tile::ShowDestroyedFx() {
    PlayRowEffect(TileData.destroyFX);
}

void Tile::ShowMatchingFx(float duration) {
    FxPools* effects = Board ? Board->GetFXPools() : nullptr;
    engine::SceneObject* effect = effects ? effects->GetMatchingLockedPool() : nullptr;
    if (!effect) return;
    if (auto* life = effect->GetComponent<AutoKillPooled>()) life->SetTime(duration);
    effect->SetPosition(CellPosition());
}

void Tile::ShowBoosterFx(float duration) {
    Tile::ShowMatchingFx(duration);
}

void Tile::DamageEffectShow() {
    if (!IsDestroyed() && mBoosterDamageEffctIndex != 0) {
        BoardHost::Get().CreateSkillEffectPrefab(mBoosterDamageEffctIndex, Object().Position());
    }
    mBoosterDamageEffctIndex = 0;
}

engine::Vector3 Tile::CellPosition() const {
    const std::optional<engine::Vector3> cell = Board ? Board->GetTilePos(mX, mY) : std::nullopt;
    return cell.value_or(Object().Position());
}

// --- Animation --------------------------------------------------------------------------------------------

void Tile::PlaySpawn(bool isShowFX, bool isPlayAnim) {
    if (isShowFX) ShowSpawnFx();
    if (isPlayAnim) PlayAnimation(BlockAnimType::Spawn, BlockAnchor::Left);
}

void Tile::HideUntilSpawn() {
    if (!Animator) return;
    Animator->ResetTrigger("Spawn");
    Animator->Play("Unborn");
}

void Tile::PlayExplosion() {
    PlayAnimation(BlockAnimType::Explosion, BlockAnchor::Left);
}

bool Tile::PlayAnimation(BlockAnimType animType, BlockAnchor dirType) {
    if (!Animator) return false;
    const auto direct = [&](std::string_view trigger) {
        Animator->SetTrigger(trigger);
        Animator->SetInteger("Direction", static_cast<int>(dirType));
    };
    switch (animType) {
        case BlockAnimType::DropSpawn: Animator->SetTrigger("DropSpawn"); break;
        case BlockAnimType::DropFalling: Animator->SetTrigger("DropFalling"); break;
        case BlockAnimType::Spawn:
            Animator->ResetTrigger("Kill");
            Animator->ResetTrigger("Spawn");
            Animator->SetTrigger("Spawn");
            break;
        case BlockAnimType::Pressed:
            Animator->ResetTrigger("Unpressed");
            Animator->SetTrigger("Pressed");
            break;
        case BlockAnimType::Unpressed:
            Animator->ResetTrigger("Pressed");
            Animator->SetTrigger("Unpressed");
            break;
        case BlockAnimType::Falling: Animator->SetTrigger("Falling"); break;
        case BlockAnimType::Landing: direct("Landing"); break;
        case BlockAnimType::SuggestedMatch: direct("SuggestedMatch"); break;
        case BlockAnimType::Nudge: direct("Nudge"); break;
        case BlockAnimType::Blast: direct("Blast"); break;
        case BlockAnimType::Damage: direct("Damage"); break;
        case BlockAnimType::Goal: direct("Goal"); break;
        case BlockAnimType::Reset:
            Animator->SetTrigger("Reset");
            Animator->SetInteger("Direction", 0);
            break;
        case BlockAnimType::Kill:
            Animator->ResetTrigger("Nudge");
            Animator->ResetTrigger("Spawn");
            Animator->ResetTrigger("Reset");
            Animator->SetTrigger("Kill");
            break;
        case BlockAnimType::Locked: Animator->SetTrigger("ExplodeLocked"); break;
        case BlockAnimType::ExplosionReady: Animator->SetTrigger("ExplosionReady"); break;
        case BlockAnimType::Explosion: Animator->SetTrigger("Explosion"); break;
        case BlockAnimType::SpecialMatch: Animator->SetTrigger("SpecialMatch"); break;
        case BlockAnimType::Idle:
        case BlockAnimType::Attack:
        case BlockAnimType::Climing:
        case BlockAnimType::Failed: break;  // only some families have these
    }
    return true;
}

// --- Movement ---------------------------------------------------------------------------------------------

void Tile::MoveSequenceCreate() {
    if (MoveSequence.IsActive()) MoveSequence.Kill();
    MoveSequence = engine::Timeline::Create();
}

void Tile::MoveSequenceKill(bool complete) {
    if (MoveSequence.IsActive()) {
        if (HasFlag(TileFlags::DropSpawning) && Animator && Animator->CurrentState() == "DropSpawn") {
            OnDropFalling();
        }
        MoveSequence.Kill(complete);
        SetCeiling(engine::SpriteRenderer::kNoCeiling);
    }
    MoveSequence = {};
    MoveDirection = BlockAnchor::Bottom;
}

void Tile::OnDropSpawning() {
    if (HasFlag(TileFlags::DropSpawning)) return;
    MoveDirection = BlockAnchor::Bottom;
    AddFlag(TileFlags::DropSpawning);
    PlayAnimation(BlockAnimType::DropSpawn, BlockAnchor::Bottom);
}

void Tile::OnDropFalling() {
    if (!HasFlag(TileFlags::DropSpawning)) return;
    RemoveFlag(TileFlags::DropSpawning);
    PlayAnimation(BlockAnimType::DropFalling, BlockAnchor::Bottom);
}

void Tile::OnFallLanding() {
    SetCeiling(engine::SpriteRenderer::kNoCeiling);
    PlayAnimation(BlockAnimType::Landing, MoveDirection);
}

}  // namespace game
