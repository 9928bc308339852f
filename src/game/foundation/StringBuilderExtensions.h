#pragma once

#include <string>
#include <vector>

#include "engine/core/Format.h"

namespace game {

// Adds the elements' texts with nothing between.
template <class T>
void Append(std::string& builder, const std::vector<T>& list) {
    for (const T& element : list) builder += engine::Format("{0}", element);
}

}  // namespace game
