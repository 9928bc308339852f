#include "game/board/elements/TileKeyEvent.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleCamera.h"

namespace game {
namespace {

const engine::DescribedClasses<TileKeyEvent> kClasses;

}  // namespace

void TileKeyEvent::OnFirstFrame() {
    mTile = Object().GetComponentInParent<Tile>();
}

void TileKeyEvent::OnCameraShakeEvent(int index) {
    PuzzleCamera::DOCameraShake(index);
}

void TileKeyEvent::OnPlayEffectEvent(int effectId) {
    PlayEffect(effectId);
}

void TileKeyEvent::OnAttackEffectEvent() {
    if (mTile) PlayEffect(mTile->TileData.attackFX);
}

void TileKeyEvent::OnDamageEffectEvent() {
    if (mTile) PlayEffect(GetDamageFX(mTile->TileData, 0));
}

void TileKeyEvent::OnExplosionEffectEvent() {
    if (mTile && mTile->Board) mTile->ShowExplosionFx();
}

void TileKeyEvent::PlayEffect(int effectId) {
    if (effectId <= 0 || !mTile || !mTile->Board) return;
    mTile->Board->PlayTileEffect(effectId, mTile->Object().LocalPosition(), /*animEvent=*/true);
}

}  // namespace game
