#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/core/SceneObject.h"

namespace engine {

void SkinnedMeshRenderer::Place(std::vector<Vector2>& points) const {
    if (bones.empty()) return MeshRenderer::Place(points);
    std::vector<Matrix> moved;
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const SceneObject& bone = bones[i] ? *bones[i] : Object();
        moved.push_back(bone.WorldMatrix() * restPoses[i]);
    }
    points.assign(mesh->vertices.size(), {});
    for (const Hold& hold : holds) {
        const auto vertex = static_cast<std::size_t>(hold.vertex), bone = static_cast<std::size_t>(hold.bone);
        const Vector3 point = moved[bone].TransformPoint(mesh->vertices[vertex]);
        points[vertex] = points[vertex] + Vector2{point.x, point.y} * hold.weight;
    }
}

}  // namespace engine
