#include "engine/render/MeshRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"
#include "engine/render/DrawList.h"

namespace engine {

Rect MeshRenderer::WorldBounds() const {
    return BoundsOf(Object().WorldMatrix(), mesh ? mesh->bounds : Rect{});
}

void MeshRenderer::Place(std::vector<Vector2>& points) const {
    const Matrix& place = Object().WorldMatrix();
    for (const Vector3 vertex : mesh->vertices) {
        const Vector3 point = place.TransformPoint(vertex);
        points.push_back({point.x, point.y});
    }
}

void MeshRenderer::Draw(DrawList& list, const Camera&) {
    if (!mesh) return;
    const Material* material = FirstMaterial();
    list.Use(material ? material->texture : nullptr, material);
    const std::uint32_t packed = list.Pack(color);
    const Vector2 shift = material ? material->textureOffset : Vector2{};
    static std::vector<Vector2> points;  // kept to reuse its memory
    points.clear();
    Place(points);

    // A triangle is a quad whose last two corners are the same.
    DrawList::Vertex* corner = list.AddQuads(mesh->triangles.size() / 3);
    for (std::size_t i = 0; i < mesh->triangles.size(); ++i) {
        const auto vertex = static_cast<std::size_t>(mesh->triangles[i]);
        *corner++ = {points[vertex], mesh->uv[vertex] + shift, packed};
        if (i % 3 == 2) {
            *corner = corner[-1];
            ++corner;
        }
    }
}

}  // namespace engine
