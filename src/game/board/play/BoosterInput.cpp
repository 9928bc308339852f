#include "game/board/play/BoosterInput.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/widgets/UICamera.h"
#include "game/board/IBoosterInput.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleTileGrid.h"
#include "game/board/play/matches/PuzzleSuggest.h"
#include "game/flow/UIEvent.h"

namespace game {
namespace {

bool IsWidgetAt(engine::Vector2 point) {
    return std::ranges::any_of(engine::Listed<engine::UICamera>::All(),
                               [point](const engine::UICamera* camera) { return camera->Pick(point); });
}

}  // namespace

void BoosterInput::OnBoosterInputMode(bool enable, const IBoosterInput* castingState) {
    mFinger.reset();
    if (!enable) return SetBoosterHighlightAllTile(false);
    if (castingState) BosterHighlight(*castingState);
    if (PuzzleSuggest* hint = mBoard->CurrentSuggest()) hint->StopSuggestedMatch();
    UIEvent::SendExpression(ExpressionAni::IDLE);
}

void BoosterInput::OnBoosterActionMode(bool enable) {
    PuzzleSuggest* hint = mBoard->CurrentSuggest();
    if (!hint) return;
    enable ? hint->StopSuggestedMatch() : hint->StartSuggestedMatch(1);
}

void BoosterInput::HandleBoosterInput(IBoosterInput* castingState) {
    const engine::Input& input = engine::Input::Get();
    for (const engine::Pointer& finger : input.Pointers()) {
        const bool isPress = finger.phase == engine::Pointer::Phase::Began;
        if (isPress && finger.id >= engine::Pointer::IdOf(engine::MouseButton::Left)) mFinger = finger.id;
    }
    const engine::Pointer* finger = mFinger ? input.FindPointer(*mFinger) : nullptr;
    if (!castingState || !finger || finger->phase != engine::Pointer::Phase::Ended) return;
    if (IsWidgetAt(finger->position)) return;
    if (Tile* tile = GetBoosterTouchTile(finger->position)) castingState->OnInput(*tile);
}

Tile* BoosterInput::GetBoosterTouchTile(engine::Vector2 point) const {
    const std::optional<int> cell = mBoard->CurrentLevel() ? mBoard->GetTouchedCell(point) : std::nullopt;
    return cell ? mBoard->GetTopLayerTile(*cell) : nullptr;
}

// --- What stands out

void BoosterInput::BosterHighlight(const IBoosterInput& castingState) {
    const Level* level = mBoard->CurrentLevel();
    if (!level) return;
    const bool withWalls = castingState.IsPartitionHighlight();
    for (int y = 0; y < level->height; ++y) {
        for (int x = 0; x < level->width; ++x) {
            const Tile* top = mBoard->GetTopLayerTile(x, y);
            if (top && castingState.InputAvaliave(*top)) BoosterHighlightTiles(true, x, y);
            if (!withWalls) continue;
            for (const TileLayer layer : kPartitionLayerTypes) {
                const Tile* wall = GetAvailableTile(mBoard->GetTile(layer, x, y));
                if (wall && wall->HasFlag(TileFlags::Destructable)) {
                    BoosterHighlightPartionTiles(layer, true, x, y);
                }
            }
        }
    }
}

void BoosterInput::HighlightOnly(const std::vector<Tile*>& tiles) {
    SetBoosterHighlightAllTile(false);
    for (Tile* tile : tiles) {
        tile->IsPartition() ? tile->SetBoosterHighlight(true)
                            : BoosterHighlightTiles(true, tile->mX, tile->mY);
    }
}

void BoosterInput::BoosterHighlightTiles(bool on, int x, int y) {
    for (const TileLayer layer : kBlockLayerTypes) {
        if (layer == TileLayer::Lowest) continue;
        if (Tile* tile = GetAvailableTile(mBoard->GetTile(layer, x, y))) tile->SetBoosterHighlight(on);
    }
}

void BoosterInput::BoosterHighlightPartionTiles(TileLayer layer, bool on, int x, int y) {
    const auto& walls = kPartitionLayerTypes;
    if (std::ranges::find(walls, layer) == walls.end()) return;
    if (Tile* wall = GetAvailableTile(mBoard->GetTile(layer, x, y))) wall->SetBoosterHighlight(on);
}

void BoosterInput::SetBoosterHighlightAllTile(bool on) {
    for (const TileLayer layer : kAllLayerTypes) {
        for (Tile* tile : mBoard->GetLayer(layer)) {
            if (GetAvailableTile(tile)) tile->SetBoosterHighlight(on);
        }
    }
}

}  // namespace game
