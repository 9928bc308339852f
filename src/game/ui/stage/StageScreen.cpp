#include "game/ui/stage/StageScreen.h"

#include <algorithm>
#include <string>

#include "engine/assets/AssetSource.h"
#include "engine/assets/Template.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"
#include "game/board/level/LevelGoals.h"
#include "game/board/play/PuzzleCamera.h"
#include "game/board/play/Tile.h"
#include "game/tables/StageTables.h"
#include "game/ui/stage/GoalSlot.h"

namespace game {
namespace {

constexpr float kDesignHalfHeight = 960;
constexpr float kSlotDistance = 156;
constexpr float kScoreWidth = 902;
constexpr float kSmallestFill = 0.04f;  // less would squeeze the ends of the bar
constexpr float kFlySeconds = 0.6f;
constexpr int kFlyingOrder = 200;
constexpr int kTopSortingLayer = 3;

engine::SpriteRef Picture(std::string_view name) {
    return engine::SpriteSource::Get().FindSprite(name);
}

}  // namespace

void StageScreen::InitLevel(const StageTableBase& stage, const StageMapTable&,
                            std::span<CollectBlockGoal* const> goals) {
    for (const engine::Ref<GoalSlot>& slot : mSlots) slot->Object().Destroy();
    mSlots.clear();
    const auto prefab = engine::AssetSource::Get().Find<engine::Template>("ui/prefabs/goal-slot.prefab");
    if (!prefab || !mGoals) return;
    const float first = -0.5f * kSlotDistance * static_cast<float>(goals.size() - 1);
    for (CollectBlockGoal* goal : goals) {
        engine::SceneObject& object = prefab->Create(&*mGoals);
        object.SetLocalPosition({first + kSlotDistance * static_cast<float>(mSlots.size()), 0, 0});
        auto* slot = object.GetComponent<GoalSlot>();
        if (!slot) return object.Destroy();
        slot->Fill(goal);
        mSlots.emplace_back(slot);
    }
    mStarScore = stage.starScore;
    ShowStars();
    SetScore(0);
}

void StageScreen::ShowStars() {
    if (!mStars || mStarScore.empty()) return;
    while (mStarIcons.size() < mStarScore.size()) {
        engine::SceneObject& star = engine::SceneObject::Create("star", &*mStars);
        star.SetLocalScale({0.33f, 0.33f, 1});
        auto& picture = star.AddComponent<engine::SpriteRenderer>();
        picture.sortingLayer = kTopSortingLayer;
        picture.sortingOrder = 3;
        mStarIcons.emplace_back(&picture);
    }
    for (std::size_t i = 0; i < mStarScore.size(); ++i) {
        const float share =
            static_cast<float>(mStarScore[i]) / static_cast<float>(std::max(1, mStarScore.back()));
        mStarIcons[i]->Object().SetLocalPosition({kScoreWidth * (share - 0.5f), 0, 0});
    }
}

void StageScreen::SetLimit(int amount) {
    if (mMoves) mMoves->text = std::to_string(amount);
}

void StageScreen::SetScore(int score) {
    mCounting.Kill();
    const auto shown = [this] { return mShownScore; };
    const auto show = [this](float value) { ShowFill(value); };
    if (score == 0) return ShowFill(0);
    mCounting = engine::Tween::Value(Object(), shown, show, static_cast<float>(score), 0.4f).Start();
}

void StageScreen::ShowFill(float score) {
    mShownScore = score;
    if (mScore) mScore->text = engine::Format("{0:n0}", static_cast<int>(score));
    const float most = mStarScore.empty() ? 1 : static_cast<float>(std::max(1, mStarScore.back()));
    const float share = std::min(score / most, 1.0f);
    if (mScoreFill) {
        mScoreFill->SetEnabled(share >= kSmallestFill);
        mScoreFill->size = {kScoreWidth * share, 36};
        mScoreFill->Object().SetLocalPosition({kScoreWidth * (share - 1) * 0.5f, 0, 0});
    }
    for (std::size_t i = 0; i < mStarIcons.size() && i < mStarScore.size(); ++i) {
        const bool isWon = score >= static_cast<float>(mStarScore[i]);
        if (mStarIcons[i]) mStarIcons[i]->sprite = Picture(isWon ? "star" : "star-empty");
    }
}

void StageScreen::UpdateGoals(const GameState& state) {
    for (const engine::Ref<GoalSlot>& slot : mSlots) slot->UpdateGoal(state);
}

GoalSlot* StageScreen::FindSlot(int collect) const {
    for (const engine::Ref<GoalSlot>& slot : mSlots) {
        if (slot->IsGoalCollect(collect)) return slot.Get();
    }
    return nullptr;
}

IGoalElement* StageScreen::GetGoalElement(int collect) {
    return FindSlot(collect);
}

// The block's picture flies to its slot on an arc.
bool StageScreen::SetGoalElement(const Tile& tile) {
    GoalSlot* slot = FindSlot(tile.BaseID);
    if (!slot || slot->IsCompleted() || !tile.Sprite) return false;
    engine::SceneObject& icon = engine::SceneObject::Create("flying", &Object());
    auto& picture = icon.AddComponent<engine::SpriteRenderer>();
    picture.sprite = tile.Sprite->sprite;
    picture.sortingLayer = kTopSortingLayer;
    picture.sortingOrder = kFlyingOrder;

    const engine::Vector3 from = tile.Object().Position(), to = slot->GetGoalPosition();
    const engine::Vector3 bend = {from.x + (to.x - from.x) * 0.2f, from.y - 0.12f, 0};
    icon.SetPosition(from);
    const auto fly = [&icon, from, bend, to](float t) {
        icon.SetPosition(engine::Lerp(engine::Lerp(from, bend, t), engine::Lerp(bend, to, t), t));
    };
    engine::Tween::Value(
        icon, [] { return 0.0f; }, fly, 1, kFlySeconds)
        .SetEase(engine::Ease::QuadIn)
        .OnComplete([&icon, reached = engine::Ref<GoalSlot>(slot)] {
            icon.Destroy();
            if (reached) reached->Pulse();
        })
        .Start();
    return true;
}

void StageScreen::ShowStageFinishFrame(bool, engine::Callback callback) {
    if (callback) callback();
}

// Screens taller than the design show more above: the top stays at their edge.
void StageScreen::OnLateUpdate() {
    const engine::Camera* camera = PuzzleCamera::ActiveCamera();
    if (mTop && camera) mTop->SetLocalPosition({0, kDesignHalfHeight * camera->HalfHeight(), 0});
}

}  // namespace game
