#include "engine/render/MeshRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"
#include "engine/render/DrawList.h"

namespace engine {

Rect MeshRenderer::WorldBounds() const {
    return BoundsOf(Object().WorldMatrix(), mesh ? mesh->bounds : Rect{});
}

void MeshRenderer::Draw(DrawList& list, const Camera&) {
    if (!mesh) return;
    const Material* material = FirstMaterial();
    list.Use(material ? material->texture : nullptr, material);
    const std::uint32_t packed = list.Pack(color);
    const Vector2 shift = material ? material->textureOffset : Vector2{};
    const Matrix& place = Object().WorldMatrix();

    // A triangle is a quad whose last two corners are the same.
    DrawList::Vertex* corner = list.AddQuads(mesh->triangles.size() / 3);
    for (std::size_t i = 0; i < mesh->triangles.size(); ++i) {
        const auto vertex = static_cast<std::size_t>(mesh->triangles[i]);
        const Vector3 point = place.TransformPoint(mesh->vertices[vertex]);
        *corner++ = {{point.x, point.y}, mesh->uv[vertex] + shift, packed};
        if (i % 3 == 2) {
            *corner = corner[-1];
            ++corner;
        }
    }
}

}  // namespace engine
