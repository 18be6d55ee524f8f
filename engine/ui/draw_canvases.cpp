// Draws the interface over what the cameras have drawn.
#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/render/sorting_group.hpp"
#include "engine/ui/overlay_renderers.hpp"
#include "engine/ui/ui_canvas.hpp"

namespace {
bool IsSeen(const UiCanvas& canvas) {
  const Camera* camera = canvas.ViewCamera();
  return camera ? camera->CullingMask.Has(canvas.Object().Layer()) : canvas.Mode() == CanvasMode::Overlay;
}

struct Flat {
  UiCanvas::Height At;
  uint32_t Group;  // keeps the renderers of a sorting group together among others at the same height
  int Order;
  Renderer* What;
};

Flat PlaceOf(Renderer& renderer, const UiCanvas& canvas) {
  const SortingGroup* group = SortingGroup::Of(renderer);
  const int own = renderer.SortingOrder;
  return {canvas.HeightAt(group ? group->SortingOrder : own), group ? group->Number() : 0, own, &renderer};
}

// Draws canvases and renderers by their order. If it is the same, the renderer is drawn over the canvas.
void DrawCanvases() {
  if (!Render::IsScreenLookedAt()) return;
  static std::vector<Flat> renderers;
  renderers.clear();
  for (Renderer* renderer : Renderer::OnOverlays())
    if (auto* canvas = UiCanvas::DrawnOn(renderer->Tf()); canvas && canvas->Running())
      renderers.push_back(PlaceOf(*renderer, *canvas));
  std::ranges::sort(renderers, {}, [](const Flat& one) { return std::tuple(one.At, one.Group, one.Order); });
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
