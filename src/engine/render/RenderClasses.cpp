#include "engine/core/DescribeClasses.h"
#include "engine/render/Camera.h"
#include "engine/render/Picking.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {
namespace {

const DescribedClasses<Camera, PickBox, SpriteRenderer> kRenderClasses;

}  // namespace
}  // namespace engine
