#include "game/flow/UIEvent.h"

#include <cstdlib>
#include <string>

#include "engine/core/ColorText.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/media/EffectManager.h"

namespace game {
namespace {

constexpr int kManyHitsEffect = 119796;

}  // namespace

void UIEvent::SendSkillCancel() {
    Invoke<EventSkillCancel>();
}

void UIEvent::SendExpression(ExpressionAni expression) {
    Invoke<EventChangeExpression>(ExpressionData{expression});
}

void UIEvent::SendStageScore(int score, engine::Vector3 position, std::string_view color) {
    if (score < 1 || !Find<EventStageText>()) return;
    Invoke<EventStageText>(StageTextData{StageTextType::Score,
                                         engine::ReadColor(color).value_or(engine::Color{}),
                                         std::to_string(score), position});
}

void UIEvent::SendStageDstory(int count, engine::Vector3 position) {
    const int hits = std::abs(count);
    if (hits < 2) return;
    if (EffectManager::IsInstance()) {
        if (auto* effect = EffectManager::Instance()->GetPoolOrInstanceObject(kManyHitsEffect)) {
            effect->SetPosition(position);
        }
    }
    Invoke<EventStageText>(StageTextData{StageTextType::Destory, engine::Color{1, 0, 0, 1},
                                         engine::Format("-{0}", hits), position});
}

}  // namespace game
