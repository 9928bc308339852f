#pragma once

#include "engine/core/Runtime.h"
#include "engine/core/Service.h"
#include "engine/render/DrawList.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/Overlay.h"

namespace engine {

class Camera;
class Renderer;

// Draws the scene at the end of every frame, if there is a graphics device: camera after camera, each by
// sorting layer, sorting order, render queue and creation; then the overlay.
class RenderSystem final : public FrameSystem, public Service<RenderSystem> {
  public:
    explicit RenderSystem(Runtime& runtime);
    ~RenderSystem() override;

    Image TakePicture();  // of the last frame

  private:
    void RunStep(FrameStep step) override;
    void SortRenderers();
    void Show();
    void AddView(const Camera& camera);

    Runtime& mRuntime;
    GlyphAtlas mGlyphs;
    Overlay mOverlay;
    DrawList mList;
    DrawList mShown;  // the last one that was drawn
};

}  // namespace engine
