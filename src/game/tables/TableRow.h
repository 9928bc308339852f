#pragma once

#include <memory>
#include <utility>

#include "engine/core/OrderedMap.h"

namespace game {

// A row of a data table, for reading only; or nothing. Whoever keeps one over time keeps the Row itself: it
// stays good when the tables load anew. For the length of a call the plain pointer, to which it converts,
// will do.
template <class T>
class Row {
  public:
    Row() = default;
    Row(std::nullptr_t) {}
    explicit Row(std::shared_ptr<const T> row) : mRow(std::move(row)) {}

    const T* Get() const { return mRow.get(); }
    const T* operator->() const { return mRow.get(); }
    const T& operator*() const { return *mRow; }
    operator const T*() const { return mRow.get(); }

  private:
    std::shared_ptr<const T> mRow;
};

// The rows of one table by row index, in table order.
template <class T>
using TableRows = engine::OrderedMap<int, Row<T>>;

}  // namespace game
