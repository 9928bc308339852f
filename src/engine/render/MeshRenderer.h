#pragma once

#include <memory>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

// Points, their places in a picture, and the triangles between them.
struct Mesh {
    std::vector<Vector3> vertices;
    std::vector<Vector2> uv;     // from the lower left corner of the texture; as many as vertices
    std::vector<int> triangles;  // three vertices each
    Rect bounds{};
};

// Shows a mesh with the texture of its first material.
class MeshRenderer : public Renderer {
  public:
    std::shared_ptr<Mesh> mesh;
    DESCRIBE(MeshRenderer, Renderer)

    Rect WorldBounds() const override;

  protected:
    // Where the vertices are in the world.
    virtual void Place(std::vector<Vector2>& points) const;

  private:
    void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
