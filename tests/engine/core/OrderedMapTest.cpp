#include <gtest/gtest.h>

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"

namespace {

// Against the plainest map there is: a list of pairs.
TEST(OrderedMap, BehavesLikeAListOfPairs) {
    engine::Random random(7);
    engine::OrderedMap<std::string, int> map;
    std::vector<std::pair<std::string, int>> plain;
    const auto find = [&](const std::string& key) {
        return std::ranges::find(plain, key, &std::pair<std::string, int>::first);
    };
    for (int step = 0; step < 8'000; ++step) {
        const std::string key = std::to_string(random.Range(0, step < 4'000 ? 12 : 300));
        const auto at = find(key);
        if (random.Range(0, 3) == 0) {
            EXPECT_EQ(map.Remove(key), at != plain.end());
            if (at != plain.end()) plain.erase(at);
        } else if (random.Range(0, 2) == 0) {
            EXPECT_EQ(map.Add(key, step), at == plain.end());
            if (at == plain.end()) plain.emplace_back(key, step);
        } else {
            map[key] = step;
            at == plain.end() ? void(plain.emplace_back(key, step)) : void(at->second = step);
        }
        if (step % 1000 == 0) map = engine::OrderedMap(map);
        if (step % 1500 == 0) {
            map.RemoveIf([](const std::string&, int value) { return value % 2 == 0; });
            std::erase_if(plain, [](const auto& pair) { return pair.second % 2 == 0; });
        }
        ASSERT_EQ(map.size(), plain.size());
        for (std::size_t i = 0; i < plain.size(); ++i) {
            ASSERT_EQ(map.begin()[static_cast<std::ptrdiff_t>(i)].key, plain[i].first);
            ASSERT_EQ(*map.Find(plain[i].first), plain[i].second);
        }
    }
}

}  // namespace
