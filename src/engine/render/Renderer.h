#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

class Camera;
class DrawList;
class Material;

// The base of components that draw. What they look like is plain data, read anew in every drawn frame:
// changing it costs nothing else, and without a window nobody reads it.
class Renderer : public Component {
  public:
    Color color{};
    int sortingLayer = 0;  // see Layers.h
    int sortingOrder = 0;  // within the layer, higher is in front
    DESCRIBE(Renderer, Component, color, sortingLayer, sortingOrder)

    // None: the usual one for its kind. Shared with others unless taken by OwnMaterials.
    std::vector<std::shared_ptr<Material>> materials;

    // In world units, an upright box around all that it draws.
    virtual Rect WorldBounds() const = 0;

  protected:
    Renderer();
    ~Renderer() override;

    friend class RenderSystem;
    virtual void Draw(DrawList& list, const Camera& camera) = 0;

  private:
    std::uint32_t mIndex = 0;  // among all renderers
};

}  // namespace engine
