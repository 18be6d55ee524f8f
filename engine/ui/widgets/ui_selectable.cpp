#include "engine/ui/widgets/ui_selectable.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_dimmer.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

REGISTER_TYPE(UiSelectable);
REGISTER_TYPE(UiDimmer);

namespace {
std::vector<UiSelectable*> activeSelectables;

constexpr float FocusMargin = 30;  // that stays visible around it in a scroll view

void ShowBelow(const SceneObject& object, UiState state) {
  auto& components = object.Components();
  for (size_t i = 0; i < components.size(); ++i)
    if (auto* shows = As<IShowsState>(components[i])) shows->ShowState(state);
  for (Transform* child : object.Tf().Children())
    if (!child->Object().Find<UiSelectable>()) ShowBelow(child->Object(), state);
}

constexpr Vec3 WayOf(MoveDirection direction) {
  constexpr Vec3 ways[]{{-1, 0, 0}, {0, 1, 0}, {1, 0, 0}, {0, -1, 0}};
  return ways[int(direction)];
}
Vec3 CenterOf(const UiSelectable& selectable) {
  const Vec2 center = selectable.Area().LocalRect().Center();
  return selectable.Tf().ToWorld({center.X, center.Y, 0});
}
}  // namespace

void UiSelectable::Describe(Fields& f) { f("interactable", _interactable); }

const std::vector<UiSelectable*>& UiSelectable::Active() { return activeSelectables; }

UiSelectable* UiSelectable::First() {
  const UiCanvas* top = nullptr;
  UiSelectable* first = nullptr;
  auto& shown = UiCanvas::Shown();
  auto heightOf = [&](const UiCanvas* canvas) { return std::ranges::find(shown, canvas) - shown.begin(); };
  for (UiSelectable* one : activeSelectables) {
    const UiCanvas* canvas = UiCanvas::DrawnOn(one->Tf());
    if (!canvas || !canvas->CatchesHits() || std::ranges::find(shown, canvas) == shown.end() || !one->Interactable())
      continue;
    const Vec3 at = CenterOf(*one), best = first ? CenterOf(*first) : Vec3();
    const bool above = !top || heightOf(canvas) > heightOf(top);
    if (above || (canvas == top && (at.Y > best.Y + 1 || (at.Y > best.Y - 1 && at.X < best.X)))) {
      first = one;
      top = canvas;
    }
  }
  return first;
}

bool UiSelectable::Interactable() const { return _interactable && UiGroup::InteractableAt(Tf()); }

void UiSelectable::SetInteractable(bool interactable) {
  if (std::exchange(_interactable, interactable) != interactable) RefreshState();
}

void UiSelectable::RefreshState() {
  auto* events = UiEvents::Current();
  const UiState state = !Interactable()                               ? UiState::Disabled
                        : _pressed                                    ? UiState::Pressed
                        : _selected && events && events->ShowsFocus() ? UiState::Selected
                        : _hovered                                    ? UiState::Hovered
                                                                      : UiState::Normal;
  if (std::exchange(_state, state) != state) ShowBelow(Object(), state);
}

// A step that way can lead from one to the other: the middle of one of them lies beside the other.
static bool AreInLine(const UiSelectable& a, const UiSelectable& b, MoveDirection way) {
  const Axis aside = way == MoveDirection::Left || way == MoveDirection::Right ? Axis::Y : Axis::X;
  const Rect one = a.Area().ScreenRect(), other = b.Area().ScreenRect();
  return std::abs(On(aside, one.Center() - other.Center())) <
         std::max(On(aside, one.Size()), On(aside, other.Size())) / 2;
}

// The nearest in the direction counts, and less the farther it lies to the side; to the left and right whatever stands
// in the same row comes first. Nothing is passed over on the way there. A scroll view is left only at its end: what
// lies beyond its edge may be nearer than its next row.
UiSelectable* UiSelectable::Neighbour(MoveDirection direction) const {
  if (_links) {
    const Ref<UiSelectable> linked[]{_links->Left, _links->Up, _links->Right, _links->Down};
    auto& next = linked[int(direction)];
    return next && next->Running() && next->Interactable() ? next.Get() : nullptr;
  }
  const Vec3 way = WayOf(direction);
  const Rect area = Area().LocalRect();
  const Vec2 edge = area.Center() + Vec2{way.X, way.Y} * area.Size() * 0.5f;
  const Vec3 from = Tf().ToWorld({edge.X, edge.Y, 0}), worldWay = Tf().DirectionToWorld(way);
  const UiCanvas* canvas = UiCanvas::DrawnOn(Tf());
  const auto scroll = FindAbove<UiScroll>();
  const bool scrollsThatWay = scroll && (way.X != 0 ? scroll->Horizontal : scroll->Vertical);
  auto isListed = [&](const UiSelectable& one) { return scrollsThatWay && one.Tf().IsUnder(scroll->Tf()); };
  auto aheadOf = [&](const UiSelectable& one) {  // 0 if it doesn't count
    if (&one == this || UiCanvas::DrawnOn(one.Tf()) != canvas || !one.Interactable()) return 0.f;
    return std::max(Dot(worldWay, CenterOf(one) - from), 0.f);
  };

  UiSelectable* best = nullptr;
  std::tuple most{false, false, 0.f};
  for (UiSelectable* other : activeSelectables) {
    const float ahead = aheadOf(*other);
    if (ahead == 0) continue;
    const std::tuple score{isListed(*other), way.X != 0 && AreInLine(*this, *other, direction),
                           ahead / std::max(LengthSquared(CenterOf(*other) - from), 1e-6f)};
    if (score > most) {
      best = other;
      most = score;
    }
  }
  if (!best) return nullptr;

  UiSelectable* first = best;
  for (UiSelectable* other : activeSelectables)
    if (const float ahead = aheadOf(*other); ahead > 0 && ahead < aheadOf(*first) &&
                                             isListed(*other) == isListed(*best) && AreInLine(*other, *best, direction))
      first = other;
  return first;
}

void UiSelectable::OnEnabled() {
  activeSelectables.push_back(this);
  RefreshState();
}

void UiSelectable::OnDisabled() {
  std::erase(activeSelectables, this);
  _hovered = _pressed = _selected = false;  // nobody tells it any more
  if (auto* events = UiEvents::Current(); events && events->Selected() == &Object()) events->Select(nullptr);
}

void UiSelectable::OnPointerEnter(PointerEvent&) {
  _hovered = true;
  RefreshState();
}
void UiSelectable::OnPointerExit(PointerEvent&) {
  _hovered = false;
  RefreshState();
}

void UiSelectable::OnPointerDown(PointerEvent& event) {
  if (event.Button != PointerButton::Left || !Interactable()) return;
  if (auto* events = UiEvents::Current()) events->Select(&Object());
  _pressed = true;
  RefreshState();
}
void UiSelectable::OnPointerUp(PointerEvent&) {
  _pressed = false;
  RefreshState();
}

void UiSelectable::OnSelect() {
  _selected = true;
  RefreshState();
  auto* events = UiEvents::Current();
  auto scroll = events && events->ShowsFocus() ? FindAbove<UiScroll>() : nullptr;
  if (scroll) scroll->ScrollTo(Area(), FocusMargin);
}
void UiSelectable::OnDeselect() {
  _selected = false;
  RefreshState();
}

void UiSelectable::OnMove(MoveDirection direction) {
  if (auto* next = Neighbour(direction))
    if (auto* events = UiEvents::Current()) events->Select(&next->Object());
}
