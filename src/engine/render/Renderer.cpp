#include "engine/render/Renderer.h"

namespace engine {

Renderer::Renderer() = default;

Renderer::~Renderer() = default;

}  // namespace engine
