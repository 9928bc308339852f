#include "game/ui/stage/UIScoreProgressBar.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/media/SoundManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScoreProgressBar, UIScoreProgressStar> kClasses;

constexpr float kFillSeconds = 2;                                   // for the whole bar
constexpr float kOverflowSeconds = 0.3f, kOverflowOfLongest = 500;  // for 500+ points beyond the last star

int Round(float value) {  // halves to even
    return static_cast<int>(std::nearbyint(value));
}

}  // namespace

void UIScoreProgressStar::SetItemAndScore(int score) {
    mGoalScore = score;
    mIsAcquired = false;
    mAni->SetInteger("acquire", 0);
}

void UIScoreProgressStar::UpdateAchieved(int score) {
    if (mIsAcquired || score < mGoalScore) return;
    mIsAcquired = true;
    mAni->SetInteger("acquire", 1);
    SoundManager::Instance()->PlaySound(SoundManager::mStarProgressBarSound);
}

void UIScoreProgressStar::SetActiveSelf(bool active, int score) {
    mGoalScore = score;
    Object().SetActive(active);
}

void UIScoreProgressBar::InitScoreProgressBar(const StageTableBase&) {
    mCounting.Stop();
    UpdateAni(0);
    const std::vector<int> stars = PuzzleStageManager::Instance()->GetStarScore();
    if (stars.empty()) return;
    mScoreStep = stars;
    for (std::size_t i = 0; i < mStarImage.size() && i < stars.size(); ++i) {
        mStarImage[i]->SetActiveSelf(true, stars[i]);
        mStarImage[i]->SetItemAndScore(stars[i]);
    }
    for (std::size_t i = 0; i < mProgressBars.size(); ++i) {
        mProgressBars[i]->Object().SetActive(i < stars.size());
    }
}

void UIScoreProgressBar::UpdateScore(int score) {
    mCounting.Stop();
    if (Object().IsActive()) mCounting = StartRoutine(CountUp(score));
}

void UIScoreProgressBar::UpdateAni(int score) {
    mCurrentScore = score;
    mScoreLabel->text = UIUtils::GetCountComma(score);
    for (std::size_t i = 0; i < mProgressBars.size(); ++i) {
        const engine::Ref<engine::ProgressBar>& bar = mProgressBars[i];
        if (bar->Object().IsActiveSelf()) bar->SetValue(i < mScoreStep.size() ? FillOf(i, score) : 0);
    }
    for (const engine::Ref<UIScoreProgressStar>& star : mStarImage) {
        if (star->Object().IsActiveSelf()) star->UpdateAchieved(score);
    }
}

float UIScoreProgressBar::FillOf(std::size_t segment, int score) const {
    const int start = StartOf(segment), end = mScoreStep[segment];
    if (score <= start) return 0;
    return score >= end ? 1 : static_cast<float>(score - start) / static_cast<float>(end - start);
}

float UIScoreProgressBar::GetPersent(int score) const {
    float filled = 0;
    for (std::size_t i = 0; i < mScoreStep.size(); ++i) filled += FillOf(i, score);
    return filled;
}

int UIScoreProgressBar::GetCurrentScore(float persent) const {
    int score = 0;
    for (std::size_t i = 0; i < mScoreStep.size(); ++i) {
        const float share = std::clamp(persent - static_cast<float>(i), 0.0f, 1.0f);
        score += Round(static_cast<float>(mScoreStep[i] - StartOf(i)) * share);
    }
    return score;
}

engine::Routine UIScoreProgressBar::CountUp(int score) {
    if (mScoreStep.empty()) co_return;
    const engine::Clock& clock = engine::Runtime::Get().clock;
    const int most = std::max(mScoreStep.back(), mCurrentScore);
    const auto over = static_cast<float>(score - most);
    const float from = GetPersent(mCurrentScore), way = GetPersent(score) - from;
    const float fillTime = kFillSeconds * way / static_cast<float>(mScoreStep.size());
    const float overTime = std::clamp(over / kOverflowOfLongest * kOverflowSeconds, 0.0f, kOverflowSeconds);
    // Counts in its very first frame already: the score may change in every frame, which restarts this.
    for (float t = clock.GameFrameTime(); t < fillTime + overTime; t += clock.GameFrameTime()) {
        UpdateAni(t < fillTime ? GetCurrentScore(from + t * way / fillTime)
                               : Round((t - fillTime) * over / overTime) + most);
        co_await engine::NextFrame();
    }
    UpdateAni(score);
}

}  // namespace game
