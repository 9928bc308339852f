#include "engine/render/Layers.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

struct NamedLayer {
    std::string_view name;
    int number;
};
constexpr std::array kLayers{NamedLayer{"Default", 0},        NamedLayer{"UI", 5},
                             NamedLayer{"PuzzleBlock", 8},    NamedLayer{"PuzzleTile", 9},
                             NamedLayer{"TutorialBlock", 10}, NamedLayer{"Movie", 11}};
constexpr std::array<std::string_view, 4> kSortingLayers{"Default", "Back", "Middle", "Top"};

}  // namespace

int LayerNumber(std::string_view name) {
    const auto layer = std::ranges::find(kLayers, name, &NamedLayer::name);
    return layer == kLayers.end() ? kUndefinedLayer : layer->number;
}

int SortingLayerId(std::string_view name) {
    const auto layer = std::ranges::find(kSortingLayers, name);
    return layer == kSortingLayers.end() ? 0 : static_cast<int>(layer - kSortingLayers.begin());
}

std::string_view SortingLayerName(int id) {
    return id >= 0 && id < std::ssize(kSortingLayers) ? kSortingLayers[static_cast<std::size_t>(id)]
                                                      : std::string_view();
}

}  // namespace engine
