#include "game/windows/widgets/UIEffectOrderLayer.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEffectOrderLayer, UISortingOrderForRenderer> kClasses;

void StandWith(engine::Renderer& renderer, const engine::Panel* panel) {
    while (panel && panel->IsInner()) panel = engine::Panel::Of(*panel->Object().Parent());
    if (!panel) return;
    renderer.sortingLayer = panel->sortingLayer;
    renderer.sortingOrder = panel->sortingOrder;
}

}  // namespace

void UIEffectOrderLayer::OnLateUpdate() {
    if (auto* renderer = Object().GetComponent<engine::Renderer>()) {
        StandWith(*renderer, engine::Panel::Of(Object()));
    }
}

void UISortingOrderForRenderer::OnLateUpdate() {
    if (mCurrentRenderer) StandWith(*mCurrentRenderer, mGetSortingOrderPanel.Get());
}

}  // namespace game
