#include "engine/ui/hit_test.hpp"

#include <ranges>

#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

namespace {
// Whether all hit filters let a pointer through to the object. Filters above its canvas are ignored, since masks there
// don't clip it either.
bool IsLet(const Transform& what, Vec2 screen, const Camera* camera) {
  const Transform* end = UiCanvas::DrawnOn(what)->Tf().Parent();
  for (const Transform* at = &what; at != end; at = at->Parent())
    for (Component* component : at->Object().Components())
      if (auto* filter = component->Running() ? As<IHitFilter>(component) : nullptr)
        if (!filter->LetsHit(screen, camera)) return false;
  return true;
}

// A control can be hit a little beyond its edges. If it lies on a larger control, the larger one gets those hits.
bool TakesFromItsHost(const UiGraphic& graphic, Vec2 point, Vec2 screen, const Camera* camera) {
  if (graphic.Area().LocalRect().Contains(point)) return false;
  const auto own = graphic.Object().FindAbove<UiSelectable>();
  const Transform* around = own ? own->Tf().Parent() : nullptr;
  const auto host = around ? around->Object().FindAbove<UiSelectable>() : nullptr;
  const auto onHost = host ? host->Area().ScreenToLocal(screen, camera) : std::nullopt;
  return onHost && host->Area().LocalRect().Contains(*onHost);
}

bool IsHit(const UiGraphic& graphic, Vec2 screen, const Camera* camera) {
  if (!graphic.CatchesHits()) return false;
  auto point = graphic.Area().ScreenToLocal(screen, camera);
  return point && graphic.HitArea().Contains(*point) && graphic.IsHit(*point) && graphic.Canvas()->CatchesHits() &&
         !TakesFromItsHost(graphic, *point, screen, camera) && UiGroup::BlocksHitsAt(graphic.Tf()) &&
         IsLet(graphic.Tf(), screen, camera);
}
}  // namespace

UiHit HitTest(Vec2 screen) {
  for (UiCanvas* canvas : UiCanvas::Shown() | std::views::reverse) {
    Camera* camera = canvas->ViewCamera();
    if (!camera && canvas->Mode() != CanvasMode::Overlay) continue;
    for (auto& item : canvas->Drawing().Items() | std::views::reverse)
      if (item.Alpha > 0 && IsHit(*item.Graphic, screen, camera)) return {&item.Graphic->Object(), camera};
  }
  return {};
}

bool IsSeen(const Transform& what) {
  for (const Transform* at = &what; at; at = at->Parent())
    if (auto group = at->Object().Find<UiGroup>(); group && group->Enabled()) {
      if (group->Alpha() <= 0) return false;
      if (group->IgnoresParents()) break;
    }
  return true;
}
