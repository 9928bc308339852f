#include "engine/core/DescribeClasses.h"
#include "engine/render/Camera.h"
#include "engine/render/CoverScreen.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Picking.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"
#include "engine/render/TrailRenderer.h"

namespace engine {
namespace {

const DescribedClasses<Camera, CoverScreen, Light, MeshRenderer, ParticleSystem, PickBox, SkinnedMeshRenderer,
                       SpriteRenderer, TextRenderer, TrailRenderer>
    kRenderClasses;

}  // namespace
}  // namespace engine
