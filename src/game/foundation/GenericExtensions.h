#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "game/foundation/ArrayExtensions.h"

namespace game {

// Small operations on lists and maps.

template <class T>
bool Contains(const std::vector<T>& list, const std::type_identity_t<T>& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

template <class T>
void RemoveIfContains(std::vector<T>& list, const std::type_identity_t<T>& item) {
    if (const auto found = std::find(list.begin(), list.end(), item); found != list.end()) list.erase(found);
}

// A random element, with one occurrence of `exclude` left out.
template <class T>
T GetRandomWithoutItem(const std::vector<T>& list, const std::type_identity_t<T>& exclude,
                       engine::Random& random) {
    if (!Contains(list, exclude)) return GetRandomItem(list, random);
    std::vector<T> others = list;
    RemoveIfContains(others, exclude);
    return GetRandomItem(others, random);
}

template <class T>
bool AddNotNull(std::vector<T>& list, std::type_identity_t<T> item) {
    if (IsMissing(item)) return false;
    list.push_back(std::move(item));
    return true;
}

template <class T>
bool AddIfNotContains(std::vector<T>& list, std::type_identity_t<T> item) {
    return !Contains(list, item) && AddNotNull(list, std::move(item));
}

template <class T, class Sequence>
void AddRangeIfNotNull(std::vector<T>& list, Sequence items) {  // `items` may be the same list
    for (const auto& item : items) AddNotNull(list, item);
}

template <class T, class Sequence>
void AddRangeNotContains(std::vector<T>& to, const Sequence& from) {
    for (const auto& item : from) AddIfNotContains(to, item);
}

// Takes out one occurrence for each element of `from`.
template <class T>
void RemoveRange(std::vector<T>& to, std::vector<T> from) {
    for (const T& item : from) RemoveIfContains(to, item);
}

// Overwrites from `pos` on; false, and nothing changes, if the list is too short.
template <class T, class Array>
bool SetRangeItem(std::vector<T>& list, int pos, const Array& items) {
    const auto start = static_cast<std::size_t>(std::max(pos, 0));
    if (list.size() < start + items.size()) return false;
    std::copy(items.begin(), items.end(), list.begin() + static_cast<std::ptrdiff_t>(start));
    return true;
}

template <class T>
void ClearIfNotEmpty(std::vector<T>& list) {
    list.clear();
}
template <class Key, class Value>
void ClearIfNotEmpty(engine::OrderedMap<Key, Value>& map) {
    map.Clear();
}

template <class Key, class Value>
void AddNotContains(engine::OrderedMap<Key, Value>& map, std::type_identity_t<Key> key,
                    std::type_identity_t<Value> value) {
    map.Add(std::move(key), std::move(value));  // an entry that is there keeps its value
}

template <class Key, class Value>
void AddValueOrKey(engine::OrderedMap<Key, Value>& map, std::type_identity_t<Key> key,
                   std::type_identity_t<Value> value) {
    map.Set(std::move(key), std::move(value));
}

// As AddValueOrKey; a shared list that is replaced is emptied for its other holders, too.
template <class Key, class Value>
void AddOrOverride(engine::OrderedMap<Key, Value>& map, std::type_identity_t<Key> key,
                   std::type_identity_t<Value> value) {
    if constexpr (MaybeCollection<Value>) {
        if (const Value* old = map.Find(key); old && *old && *old != value) (*old)->clear();
    }
    map.Set(std::move(key), std::move(value));
}

template <class Key, class Value>
void RemoveIfContainsKey(engine::OrderedMap<Key, Value>& map, const std::type_identity_t<Key>& key) {
    map.Remove(key);
}

template <class Key, class Value>
std::vector<Key> ToKeyArray(const engine::OrderedMap<Key, Value>& map) {
    std::vector<Key> keys;
    keys.reserve(map.size());
    for (const auto& entry : map) keys.push_back(entry.key);
    return keys;
}

template <class Key, class Value>
std::vector<Value> ToValArray(const engine::OrderedMap<Key, Value>& map) {
    std::vector<Value> values;
    values.reserve(map.size());
    for (const auto& entry : map) values.push_back(entry.value);
    return values;
}

// Give it a random stream of its own, so that the game's other random numbers stay the same.
template <class List>
void ShuffleRandom(List& list, engine::Random& random) {
    random.Shuffle(list);
}

// The elements' texts with nothing between; an empty list gives nothing.
template <class T>
std::optional<std::string> ToString(const std::vector<T>& list) {
    if (list.empty()) return {};
    std::string text;
    for (const T& element : list) text += engine::Format("{0}", element);
    return text;
}

}  // namespace game
