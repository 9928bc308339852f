#include "game/ui/events/UIEventGauge.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/tables/TextTables.h"
#include "game/windows/ShowCopies.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventGaugeReward, UIEventGauge> kClasses;

// From the gauge's beginning, in design units. The first step is shorter than the others, and the last reward
// stands just before the end.
float PlaceOnGauge(float steps, std::size_t rewards, float length) {
    constexpr float kFirstStep = 0.53f, kEnd = 58;
    const float step = (length - kEnd) / (static_cast<float>(rewards) - 1 + kFirstStep);
    return step * (steps < 1 ? steps * kFirstStep : steps - 1 + kFirstStep);
}

}  // namespace

float UIEventGauge::StepsReached(const std::vector<std::int64_t>& requireCounts, std::int64_t reached) {
    std::int64_t from = 0;
    for (std::size_t i = 0; i < requireCounts.size(); ++i) {
        const std::int64_t to = requireCounts[i];
        if (reached < to) {
            const std::int64_t way = std::max<std::int64_t>(reached - from, 0);
            return static_cast<float>(i) + static_cast<float>(way) / static_cast<float>(to - from);
        }
        from = to;
    }
    return static_cast<float>(requireCounts.size());
}

void UIEventGauge::Show(const std::vector<Reward>& rewards, std::int64_t reached) {
    std::vector<std::int64_t> requireCounts;
    for (const Reward& reward : rewards) requireCounts.push_back(reward.requireCount);
    const std::int64_t last = requireCounts.empty() ? 0 : requireCounts.back();
    mProgressLabel->text =
        engine::Format("{0} {1}/{2}", GameTableManager::GetText(mTitle), std::min(reached, last), last);

    const float length = mProgressBar->Object().GetComponent<engine::Widget>()->Size().x;
    ShowCopies(mRewards, rewards.size());
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const Reward& reward = rewards[i];
        UIEventGaugeReward& shown = *mRewards[i];
        shown.mItem->SetInfo(reward.rewardId, reward.rewardCount);
        shown.mProgressCount->text = std::to_string(reward.requireCount);
        ShowRewardStage(shown.mStateButtons, RewardStageOf(reached >= reward.requireCount, reward.isTaken));
        shown.mButton->argument = static_cast<int>(i);
        const float place = PlaceOnGauge(static_cast<float>(i + 1), rewards.size(), length);
        shown.Object().SetLocalPosition({place - length / 2, 0, 0});
    }

    const float way = PlaceOnGauge(StepsReached(requireCounts, reached), rewards.size(), length) / length;
    mFilling.Kill();
    mFilling = engine::Tween::Value(
                   Object(), [this] { return mProgressBar->value; },
                   [this](float value) { mProgressBar->SetValue(value); }, reached < last ? way : 1, 0.5f)
                   .SetEase(engine::Ease::CubicOut)
                   .SetRealTime()
                   .Start();
}

}  // namespace game
