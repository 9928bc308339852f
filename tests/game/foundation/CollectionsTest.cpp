#include <gtest/gtest.h>

#include <array>
#include <memory>
#include <set>
#include <stack>

#include "game/foundation/GenericExtensions.h"
#include "game/foundation/PoolList.h"

namespace game {
namespace {

using engine::OrderedMap;
using engine::Random;
using Ints = std::vector<int>;

TEST(ArrayExtensions, TakeMissingCollectionsAsEmpty) {
    const Ints list{1, 2, 3};
    const Ints* missing = nullptr;
    EXPECT_TRUE(IsNullOrEmpty(missing));
    EXPECT_TRUE(IsNullOrEmpty(std::make_shared<Ints>()));
    EXPECT_TRUE(IsNullOrEmpty(OrderedMap<int, int>{}));
    EXPECT_FALSE(IsAny(std::stack<int>()));
    EXPECT_TRUE(IsAny(&list));
    EXPECT_TRUE(IsAny(list));

    EXPECT_TRUE(IsInOfRange(list, 2));
    EXPECT_FALSE(IsInOfRange(list, 3) || IsInOfRange(list, -1) || IsInOfRange(Ints{}, 0));
    EXPECT_TRUE(IsInOfCount(list, 3) && IsInOfCount(list, 2) && IsInOfCount(Ints{}, 0));
    EXPECT_FALSE(IsInOfCount(list, 4));
    EXPECT_EQ(GetIndexOf(Ints{5, 7, 7}, 7), 1);
    EXPECT_EQ(GetIndexOf(Ints{5}, 7), -1);
    EXPECT_EQ(GetIndexOf(std::vector<const int*>{nullptr}, nullptr), -1);
    EXPECT_EQ(ToStringShowInner(list), "{1,2,3}");
    EXPECT_EQ(ToStringShowInner(Ints{}), "It is null or empty");
    EXPECT_EQ(ToStringShowInner(std::vector<std::string>{"", ""}), "{,}");
}

TEST(GenericExtensions, DrawFromLists) {
    Random random(1), untouched(1);
    EXPECT_EQ(GetRandomItem(Ints{}, random), 0);
    EXPECT_EQ(GetRandomWithoutItem(Ints{4}, 4, random), 0);
    EXPECT_EQ(GetRandomWithoutItem(Ints{4, 4}, 4, random), 4) << "only one of them is left out";
    std::set<int> drawn, others;
    for (int i = 0; i < 100; ++i) {
        drawn.insert(GetRandomItem(Ints{1, 2, 3}, random));
        others.insert(GetRandomWithoutItem(Ints{1, 2, 3}, 2, random));
    }
    EXPECT_EQ(drawn, (std::set<int>{1, 2, 3}));
    EXPECT_EQ(others, (std::set<int>{1, 3}));

    Ints shuffled{1, 2, 3, 4, 5, 6, 7, 8};
    Random shuffler(1);
    ShuffleRandom(shuffled, shuffler);
    EXPECT_NE(shuffled, (Ints{1, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(shuffler.Range(0, 1 << 30), untouched.Range(0, 1 << 30))
        << "a shuffle takes no draw from the game";
}

TEST(GenericExtensions, ChangeListsWithCare) {
    Ints list{1, 2};
    EXPECT_TRUE(AddIfNotContains(list, 3));
    EXPECT_FALSE(AddIfNotContains(list, 3));
    AddRangeNotContains(list, Ints{3, 4, 4});
    AddRangeIfNotNull(list, Ints{4});
    EXPECT_EQ(list, (Ints{1, 2, 3, 4, 4}));
    RemoveRange(list, Ints{4, 4, 4, 9, 1});
    EXPECT_EQ(list, (Ints{2, 3}));
    AddRangeIfNotNull(list, list);
    EXPECT_EQ(list, (Ints{2, 3, 2, 3}));
    RemoveRange(list, list);
    EXPECT_EQ(list, Ints{});
    list = {2, 3};
    EXPECT_TRUE(SetRangeItem(list, -5, Ints{7}));
    EXPECT_FALSE(SetRangeItem(list, 1, Ints{8, 8}));
    EXPECT_TRUE(SetRangeItem(list, 9, Ints{}) == false && SetRangeItem(list, 2, Ints{}));
    EXPECT_EQ(list, (Ints{7, 3}));
    EXPECT_EQ(ToString(list), "73");
    ClearIfNotEmpty(list);
    EXPECT_EQ(ToString(list), std::nullopt);

    std::vector<const int*> pointers;
    EXPECT_FALSE(AddNotNull(pointers, nullptr) || AddIfNotContains(pointers, nullptr));
    AddRangeIfNotNull(pointers, std::vector<const int*>{nullptr, list.data()});
    EXPECT_LE(pointers.size(), 1u);
}

TEST(GenericExtensions, ChangeMapsInTableOrder) {
    OrderedMap<int, std::string> map;
    AddNotContains(map, 9, "a");
    AddNotContains(map, 9, "b");
    AddValueOrKey(map, 1, "c");
    AddValueOrKey(map, 5, "d");
    AddValueOrKey(map, 9, "e");
    RemoveIfContainsKey(map, 5);
    RemoveIfContainsKey(map, 5);
    EXPECT_EQ(ToKeyArray(map), (Ints{9, 1}));
    EXPECT_EQ(ToValArray(map), (std::vector<std::string>{"e", "c"}));
}

TEST(GenericExtensions, OverridingEmptiesTheOldSharedList) {
    OrderedMap<int, std::shared_ptr<Ints>> map;
    const auto first = std::make_shared<Ints>(Ints{1}), second = std::make_shared<Ints>(Ints{2});
    AddOrOverride(map, 1, first);
    AddOrOverride(map, 1, first);
    EXPECT_EQ(*first, Ints{1}) << "the same list again loses nothing";
    AddOrOverride(map, 1, second);
    EXPECT_TRUE(first->empty());
    EXPECT_EQ(map.Get(1), second);
}

TEST(PoolList, HandsOutWhatWasFreeLongest) {
    int a = 0, b = 0, x = 0;
    PoolList<int*> pool;
    EXPECT_EQ(pool.Use(), nullptr);
    pool.Add(&a);
    pool.Add(&a);
    pool.Add(&b);
    EXPECT_EQ(pool.GetAvailableCount(), 2);
    EXPECT_EQ(pool.Use(), &a);
    EXPECT_EQ(pool.Use(), &b);
    EXPECT_EQ(pool.Use(), nullptr);
    EXPECT_EQ(pool.GetUsedObject(0), &a);
    EXPECT_EQ(pool.GetUsedObject(2), nullptr);
    EXPECT_EQ(pool.GetAvailableObject(-1), nullptr);

    pool.Collect(&b);
    pool.Collect(&x);  // never handed out: free from now on
    pool.Add(&a);      // free and in use at the same time
    EXPECT_TRUE(pool.IsUsed(&a));
    EXPECT_EQ(pool.Use(), &b);
    EXPECT_EQ(pool.Use(), &x);
    EXPECT_EQ(pool.Use(), &a);
    EXPECT_EQ(pool.GetUsedCount(), 3);
    pool.Clear();
    EXPECT_EQ(pool.GetUsedCount() + pool.GetAvailableCount(), 0);
}

}  // namespace
}  // namespace game
