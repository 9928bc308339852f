#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "engine/core/Random.h"

namespace engine {
namespace {

TEST(Random, DrawsWithinItsBounds) {
    Random random(1);
    std::array<int, 5> seen{};
    for (int i = 0; i < 1000; ++i) ++seen.at(static_cast<std::size_t>(random.Range(-2, 3) + 2));
    EXPECT_GT(*std::min_element(seen.begin(), seen.end()), 150);
    EXPECT_EQ(random.Range(4, 4), 4);
    for (int i = 0; i < 1000; ++i) {
        const float value = random.Range(0.5f, 0.75f);
        ASSERT_TRUE(value >= 0.5f && value <= 0.75f);
    }
}

TEST(Random, RepeatsAGameAndShufflesWithoutTakingItsDraws) {
    Random first(7), second(7);
    std::array<int, 8> cards{0, 1, 2, 3, 4, 5, 6, 7}, same = cards;
    const auto sorted = cards;
    first.Shuffle(cards);
    EXPECT_NE(cards, sorted);
    for (int i = 0; i < 100; ++i) ASSERT_EQ(first.Range(0, 1000), second.Range(0, 1000));
    second.Shuffle(same);
    EXPECT_EQ(cards, same);
    std::sort(cards.begin(), cards.end());
    EXPECT_EQ(cards, sorted);
}

}  // namespace
}  // namespace engine
