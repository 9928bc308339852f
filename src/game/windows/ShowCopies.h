#pragma once

#include <cstddef>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"

namespace game {

// Shows `count` copies. The template holds the first; the others are copied from it when first needed.
template <class T>
void ShowCopies(std::vector<engine::Ref<T>>& copies, std::size_t count) {
    engine::SceneObject& first = copies.front()->Object();
    if (copies.size() < count) {
        const auto copy = engine::Template::Of(first);
        while (copies.size() < count) {
            copies.push_back(copy->Create(first.Parent()).template GetComponent<T>());
        }
    }
    for (std::size_t i = 0; i < copies.size(); ++i) copies[i]->Object().SetActive(i < count);
}

}  // namespace game
