#include "engine/render/Renderer.h"

#include <algorithm>

namespace engine {

std::vector<Renderer*> Renderer::sAll;

Renderer::Renderer() : mIndex(static_cast<std::uint32_t>(sAll.size())) {
    static std::uint32_t sequence = 0;
    mSequence = ++sequence;
    sAll.push_back(this);
}

Renderer::~Renderer() {
    sAll.back()->mIndex = mIndex;
    sAll[mIndex] = sAll.back();
    sAll.pop_back();
}

std::vector<MaterialRef>& Renderer::OwnMaterials() {
    if (!mOwnsMaterials) {
        mOwnsMaterials = true;
        if (materials.empty()) materials.push_back(std::make_shared<Material>());
        for (MaterialRef& material : materials) {
            if (material) material = std::make_shared<Material>(*material);
        }
    }
    return materials;
}

// Sorting layer, sorting order, render queue, creation.
std::uint64_t Renderer::SortingKey() const {
    const auto bits = [](int value, int lowest, unsigned width) {
        return static_cast<std::uint64_t>(std::clamp(value - lowest, 0, (1 << width) - 1));
    };
    const Material* material = FirstMaterial();
    const int renderQueue = material ? material->renderQueue : Material::kUsualQueue;
    return bits(sortingLayer, 0, 4) << 60 | bits(sortingOrder, -(1 << 19), 20) << 40 |
           bits(renderQueue, 0, 13) << 27 | (mSequence & ((1u << 27) - 1));
}

}  // namespace engine
