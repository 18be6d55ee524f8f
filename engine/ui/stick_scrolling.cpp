/*
 * Picks one scroll view for the stick by ranking those on the canvas of the focus, scrolls it, and
 * takes the focus along through the links between neighbouring controls. No state is kept here:
 * each call of Scroll chooses the view anew from the current focus.
 */
#include "engine/ui/stick_scrolling.hpp"

#include <tuple>

#include "engine/input/input_feel.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

namespace {
const Transform* PlaceOfFocus(const UiEvents& events) {
  // With nothing selected, the first selectable control stands in, so the stick can work before
  // there is a focus.
  if (const SceneObject* selected = events.Selected()) return &selected->Tf();
  const UiSelectable* first = UiSelectable::First();
  return first ? &first->Tf() : nullptr;
}

// Returns how many levels the nearest common parent of the focus and the view lies above the focus.
int StepsApart(const Transform& focus, const UiScroll& view) {
  int steps = 0;
  for (const Transform* at = &focus; at && !view.Tf().IsUnder(*at); at = at->Parent()) ++steps;
  return steps;
}

bool HasMore(const UiScroll& view) {
  const Vec2 overflow = view.Overflow();
  return (view.Horizontal && overflow.X > 1) || (view.Vertical && overflow.Y > 1);
}

MoveDirection DirectionOf(Vec2 way) {
  if (std::abs(way.X) > std::abs(way.Y)) return way.X < 0 ? MoveDirection::Left : MoveDirection::Right;
  return way.Y < 0 ? MoveDirection::Down : MoveDirection::Up;
}

void TakeFocusAlong(UiEvents& events, const UiScroll& list, MoveDirection direction) {
  const UiRect& view = list.Viewport();
  const UiSelectable* control = events.Selected() ? events.Selected()->Find<UiSelectable>().Get() : nullptr;
  // The number of steps is limited, since links may form a circle.
  for (size_t left = UiSelectable::Active().size(); left > 0 && control && control->Tf().IsUnder(view); --left) {
    // A control that is still in view is selected at once, which leaves the focus where it is. If
    // the links end or leave the list first, the selection isn't touched.
    if (view.LocalRect().Contains(control->Area().In(view).Center())) {
      events.Select(&control->Object());
      return;
    }
    control = control->Neighbour(direction);
  }
}
}  // namespace

UiScroll* StickScrolling::Meant(const UiEvents& events) {
  const Transform* focus = PlaceOfFocus(events);
  const UiCanvas* canvas = focus ? UiCanvas::DrawnOn(*focus) : nullptr;
  if (!canvas) return nullptr;
  auto rank = [&](const UiScroll& view) {
    // Compared from left to right. The steps are negated so that fewer rank higher: -2 beats -3.
    return std::tuple(view.IsForReading, HasMore(view), -StepsApart(*focus, view));
  };
  UiScroll* meant = nullptr;
  for (UiScroll* view : UiScroll::Active()) {
    if (UiCanvas::DrawnOn(view->Tf()) != canvas || !UiGroup::InteractableAt(view->Tf())) continue;
    if (!meant || rank(*view) > rank(*meant)) meant = view;
  }
  return meant;
}

void StickScrolling::Scroll(UiEvents& events, Vec2 stick, float seconds) {
  UiScroll* view = stick == Vec2{} ? nullptr : Meant(events);
  if (!view) return;
  // Half a push gives a quarter of the speed, 0.5 * 0.5.
  const Vec2 way =
      stick * Length(stick) * InputFeel::StickScrollSpeed * seconds;  // a light push is slow enough to read
  view->ScrollBy(way);
  // Axes that the view doesn't scroll are zeroed, so a slanted push in a vertical list looks only
  // for controls above or below.
  if (!view->IsForReading)
    TakeFocusAlong(events, *view, DirectionOf({view->Horizontal ? way.X : 0, view->Vertical ? way.Y : 0}));
}
