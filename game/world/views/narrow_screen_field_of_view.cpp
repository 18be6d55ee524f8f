#include "game/world/views/narrow_screen_field_of_view.hpp"

#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/camera/screen_density.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/app/settings/game_window.hpp"

REGISTER_TYPE(KeepFieldOfView);

namespace {
float allowedStretch = NarrowScreenFieldOfView::DefaultMaxStretch;

// Asking the system for the window is slow, so it is done only when the screen has changed.
struct MeasuredWindow {
  Vec2 Pixels;
  float Dpi = -1, Inches = 0;
} measuredWindow;

float StretchOf(Ref<VirtualCamera> view, float stretch) {
  const auto keeps = view ? view->Find<KeepFieldOfView>() : nullptr;
  return keeps && keeps->Enabled() ? 1 : stretch;
}

void WidenOnNarrowScreen(CameraBrain& brain) {
  using namespace NarrowScreenFieldOfView;
  const Ref<Camera> camera = brain.Output();
  if (!brain.State().SetsLens || !camera || camera->Target || camera->Orthographic) return;
  const float stretch = Stretch(camera->Aspect(), WindowHeightInches(), allowedStretch);
  float shown = StretchOf(brain.Active(), stretch);
  if (const CameraBlend* blend = brain.Blend()) shown = Lerp(StretchOf(blend->From, stretch), shown, blend->Weight());
  camera->FieldOfView = WidenBy(brain.State().Lens.FieldOfView, shown);
}
}  // namespace

START_UP(ResetStatics, [] {
  allowedStretch = NarrowScreenFieldOfView::DefaultMaxStretch;
  measuredWindow = {};
  CameraBrain::Updated.Remove(&WidenOnNarrowScreen);
  CameraBrain::Updated.Add(&WidenOnNarrowScreen);
});

float NarrowScreenFieldOfView::MaxStretch() { return allowedStretch; }
void NarrowScreenFieldOfView::SetMaxStretch(float stretch) { allowedStretch = std::max(stretch, 1.f); }

float NarrowScreenFieldOfView::WindowHeightInches() {
  if (measuredWindow.Pixels != Screen::Size() || measuredWindow.Dpi != Screen::Dpi) {
    const int native = GameWindow::Size().Y;
    const float height = native > 0 ? float(native) : Screen::Size().Y;
    measuredWindow = {Screen::Size(), Screen::Dpi, Screen::Dpi > 0 ? height / Screen::Dpi : 0};
  }
  return measuredWindow.Inches;
}

float NarrowScreenFieldOfView::Stretch(float aspect, float windowHeightInches, float maxStretch) {
  if (!(aspect > 0)) return 1;
  const float stretch = std::clamp(DesignAspect / aspect, 1.f, std::max(maxStretch, 1.f));
  if (!(windowHeightInches > 0)) return stretch;
  return std::min(stretch, std::max(windowHeightInches / PhoneHeightInches, 1.f));
}

float NarrowScreenFieldOfView::WidenBy(float verticalFieldOfView, float stretch) {
  if (!(stretch > 1)) return verticalFieldOfView;
  return ToDegrees(2 * std::atan(stretch * std::tan(ToRadians(verticalFieldOfView) / 2)));
}

float NarrowScreenFieldOfView::Widen(float verticalFieldOfView, float aspect, float windowHeightInches,
                                     float maxStretch) {
  return WidenBy(verticalFieldOfView, Stretch(aspect, windowHeightInches, maxStretch));
}
