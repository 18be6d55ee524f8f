// Draws the interface over what the cameras have drawn.
#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/ui/overlay_renderers.hpp"
#include "engine/ui/ui_canvas.hpp"

namespace {
bool IsSeen(const UiCanvas& canvas) {
  const Camera* camera = canvas.ViewCamera();
  return camera ? camera->CullingMask.Has(canvas.Object().Layer()) : canvas.Mode() == CanvasMode::Overlay;
}

struct Flat {
  UiCanvas::Height At;
  Renderer* What;
};

// Everything in its order. A renderer lies over the canvases of the same one.
void DrawCanvases() {
  if (!Render::IsScreenLookedAt()) return;
  static std::vector<Flat> renderers;
  renderers.clear();
  for (Renderer* renderer : Renderer::OnOverlays())
    if (auto* canvas = UiCanvas::DrawnOn(renderer->Tf()); canvas && canvas->Running())
      renderers.push_back({canvas->HeightAt(renderer->SortingOrder), renderer});
  std::ranges::sort(renderers, {}, &Flat::At);
  auto next = renderers.begin();
  for (UiCanvas* canvas : UiCanvas::Shown()) {
    for (; next != renderers.end() && next->At < canvas->HeightAt(canvas->Order()); ++next)
      OverlayRenderers::Draw(*next->What);
    if (IsSeen(*canvas)) Render::Port().Draw(canvas->View());
  }
  for (; next != renderers.end(); ++next) OverlayRenderers::Draw(*next->What);
}
const FrameSystem drawCanvases{Phase::Drawing, 100, &DrawCanvases};
}  // namespace
