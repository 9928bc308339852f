#include "game/board/view/TileTextRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"
#include "game/board/view/PuzzleCoreConstants.h"

namespace game {
namespace {

constexpr float kPulseSeconds = 0.16f;  // each way

}  // namespace

void TileTextRenderer::InitShield(const engine::SpriteRenderer* sprite, int shield) {
    if (!mTextMesh) {
        mTextMesh = Object().GetComponent<engine::TextRenderer>();
        mTextScale = Object().LocalScale();
    }
    if (mTextMesh && sprite) {
        mTextMesh->sortingLayer = sprite->sortingLayer;
        mTextMesh->sortingOrder = sprite->sortingOrder + TileTextSortingOrder;
    }
    const bool isShown = shield + addedHits > 0;
    if (isShown) SetShieldText(shield);
    Object().SetLocalScale(mTextScale);
    Object().SetActive(isShown);
}

void TileTextRenderer::SetShieldText(int shield) {
    if (mTextMesh) mTextMesh->text = std::to_string(shield + addedHits);
}

void TileTextRenderer::UpdateShield(int shieldCount) {
    if (!mTextMesh) return;
    SetShieldText(shieldCount);
    Object().SetLocalScale(mTextScale);
    engine::Tween::Scale(Object(), mTextScale * 2, kPulseSeconds)
        .SetEase(engine::Ease::QuadInOut)
        .SetPingPong()
        .OnComplete([this, shieldCount] {
            Object().SetLocalScale(mTextScale);
            Object().SetActive(shieldCount + addedHits > 0);
        })
        .Start();
}

void TileTextRenderer::SetSortingOrder(int sorting) {
    if (mTextMesh && Object().IsActive()) mTextMesh->sortingOrder = sorting + TileTextSortingOrder;
}

void TileTextRenderer::SetSortingLayer(int sortingLayerID) {
    if (mTextMesh && Object().IsActive()) mTextMesh->sortingLayer = sortingLayerID;
}

}  // namespace game
