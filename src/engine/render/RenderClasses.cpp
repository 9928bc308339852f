#include "engine/core/DescribeClasses.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picking.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextRenderer.h"

namespace engine {
namespace {

const DescribedClasses<Camera, MeshRenderer, PickBox, SpriteRenderer, TextRenderer> kRenderClasses;

}  // namespace
}  // namespace engine
