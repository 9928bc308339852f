#pragma once

#include <utility>
#include <vector>

#include "game/foundation/GenericExtensions.h"

namespace game {

// Keeps track of which of its owner's objects are free and which are in use; `T` is how the owner refers to
// them, such as Ref<AudioSource>. It never makes, activates or destroys one.
template <class T>
class PoolList {
  public:
    void Add(T obj) { AddIfNotContains(availablePool, std::move(obj)); }

    // The object that has been free for the longest time, or nothing.
    T Use() {
        if (availablePool.empty()) return {};
        T item = availablePool.front();
        availablePool.erase(availablePool.begin());
        AddIfNotContains(usePool, item);
        return item;
    }

    void Collect(T item) {
        RemoveIfContains(usePool, item);
        Add(std::move(item));
    }

    bool IsUsed(const T& item) const { return Contains(usePool, item); }
    int GetAvailableCount() const { return static_cast<int>(availablePool.size()); }
    int GetUsedCount() const { return static_cast<int>(usePool.size()); }
    T GetUsedObject(int index) const { return ObjectAt(usePool, index); }
    T GetAvailableObject(int index) const { return ObjectAt(availablePool, index); }

    void Clear() {
        usePool.clear();
        availablePool.clear();
    }
    void Dispose() { Clear(); }

  private:
    static T ObjectAt(const std::vector<T>& pool, int index) {
        return IsInOfRange(pool, index) ? pool[static_cast<std::size_t>(index)] : T{};
    }

    std::vector<T> usePool;
    std::vector<T> availablePool;
};

}  // namespace game
