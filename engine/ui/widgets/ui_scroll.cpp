#include "engine/ui/widgets/ui_scroll.hpp"

#include "engine/core/time.hpp"
#include "engine/data/types.hpp"
#include "engine/input/input_feel.hpp"

REGISTER_TYPE(UiScroll);

namespace {
constexpr float SlowDown = 0.135f;  // what is left of its speed after a second
constexpr float SpringBack = 12;    // rate per second at which content returns from beyond its end
constexpr float Slowest = 5;        // units a second
constexpr float SeenToMove = 60;    // units a second: if it moves faster, a touch only stops it
constexpr float Rounding = 0.01f;   // units: smaller distances count as 0, since rounding errors may remain

std::vector<UiScroll*> active;

// Returns how far the content moves when it is pulled this far beyond its end: the further, the less it follows.
float Stretched(float beyond, float view) {
  if (view <= 0) return 0;
  return (1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view * Sign(beyond);
}
}  // namespace

void UiScroll::Describe(Fields& f) {
  f("horizontal", Horizontal);
  f("vertical", Vertical);
  f("wheelStep", WheelStep);
  f("forReading", IsForReading);
  f("viewport", _viewport);
  f("content", _content);
}

const std::vector<UiScroll*>& UiScroll::Active() { return active; }

UiRect& UiScroll::Viewport() const { return _viewport ? *_viewport : static_cast<UiRect&>(Tf()); }

void UiScroll::SetContent(UiRect* content) {
  _content = content;
  Stop();
}

UiScroll::Places UiScroll::PlacesNow() const {
  UiRect& view = Viewport();
  return {view.LocalRect(), _content ? _content->In(view) : view.LocalRect()};
}

Vec2 UiScroll::Overflow() const {
  const Places now = PlacesNow();
  return now.Content.Size() - now.View.Size();
}

Vec2 UiScroll::Position() const {
  const auto [view, content] = PlacesNow();
  auto along = [](float view, float content, float overflow) {
    return overflow > 0.01f ? (view - content) / overflow : float(view > content);
  };
  const Vec2 overflow = content.Size() - view.Size();
  return {along(view.Min.X, content.Min.X, overflow.X), along(view.Min.Y, content.Min.Y, overflow.Y)};
}

void UiScroll::SetPosition(Vec2 position) {
  SetPosition(Axis::X, position.X);
  SetPosition(Axis::Y, position.Y);
}

void UiScroll::SetPosition(Axis axis, float position) {
  const auto [view, content] = PlacesNow();
  const float overflow = On(axis, content.Size()) - On(axis, view.Size());
  if (overflow <= 0.01f) return;
  Vec2 by;
  On(axis, by) = On(axis, view.Min) - overflow * position - On(axis, content.Min);
  On(axis, _velocity) = 0;
  MoveContent(by);
}

void UiScroll::MoveContent(Vec2 by) {
  if (_content && !(by == Vec2{})) _content->SetAnchoredPosition(_content->AnchoredPosition() + by);
}

// Content that is smaller than the viewport is aligned by its pivot.
Vec2 UiScroll::WayBack() const {
  const auto [view, content] = PlacesNow();
  Vec2 back;
  for (Axis axis : {Axis::X, Axis::Y}) {
    if (!(axis == Axis::X ? Horizontal : Vertical) || !_content) continue;
    const float low = On(axis, view.Min) - On(axis, content.Min), high = On(axis, view.Max) - On(axis, content.Max);
    if (low < high)
      On(axis, back) = Lerp(low, high, On(axis, _content->Pivot()));
    else
      On(axis, back) = low < 0 ? low : high > 0 ? high : 0;
    if (std::abs(On(axis, back)) < Rounding) On(axis, back) = 0;
  }
  return back;
}

bool UiScroll::IsLed() const {
  constexpr double AMoment = 0.2;
  return Time::Now(Clock::Unscaled) - _ledAt < AMoment;
}

void UiScroll::ScrollBy(Vec2 way) {
  Stop();
  if (way != Vec2{}) _ledAt = Time::Now(Clock::Unscaled);
  MoveContent({Horizontal ? -way.X : 0, Vertical ? -way.Y : 0});
  MoveContent(WayBack());
}

void UiScroll::ScrollTo(const UiRect& what, float margin) {
  if (!_content) return;
  const Rect view = Viewport().LocalRect(), target = what.In(Viewport());
  Vec2 by;
  for (Axis axis : {Axis::X, Axis::Y}) {
    if (!(axis == Axis::X ? Horizontal : Vertical)) continue;
    const float low = On(axis, view.Min) + margin - On(axis, target.Min);
    const float high = On(axis, view.Max) - margin - On(axis, target.Max);
    On(axis, by) = low > 0 ? low : high < 0 ? high : 0;
  }
  if (by == Vec2{}) return;
  Stop();
  MoveContent(by);
  MoveContent(WayBack());
}

void UiScroll::OnDragPotential(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  const bool isFinger = event.Id >= 0;
  if (isFinger && std::max(Length(_velocity), Length(WayBack()) * SpringBack) > SeenToMove) event.ClickEligible = false;
  Stop();
}

void UiScroll::OnDragBegin(PointerEvent& event) {
  auto at = Viewport().ScreenToLocal(event.Position, event.PressCamera.Get());
  if (event.Button != PointerButton::Left || !_content || !at) return;
  _isDragged = true;
  _grip = *at;
  _start = _last = _content->AnchoredPosition();
}

void UiScroll::OnDrag(PointerEvent& event) {
  auto at = Viewport().ScreenToLocal(event.Position, event.PressCamera.Get());
  if (!_isDragged || !_content || !at) return;
  Vec2 way = *at - _grip;
  if (!Horizontal) way.X = 0;
  if (!Vertical) way.Y = 0;
  _ledAt = Time::Now(Clock::Unscaled);
  _content->SetAnchoredPosition(_start + way);
  const Vec2 back = WayBack(), view = Viewport().Size();
  MoveContent(back - Vec2{Stretched(back.X, view.X), Stretched(back.Y, view.Y)});
}

void UiScroll::OnDragEnd(PointerEvent&) { _isDragged = false; }

void UiScroll::SetVelocity(Vec2 velocity) {
  _velocity = velocity;
  _isAtRest = false;
}

void UiScroll::OnScroll(PointerEvent& event) {
  Vec2 way = event.Scroll * (WheelStep / InputFeel::WheelNotch);
  if (!Vertical) way = {way.X != 0 ? way.X : way.Y, 0};
  ScrollBy({-way.X, way.Y});
}

void UiScroll::OnEnabled() { active.push_back(this); }

void UiScroll::OnDisabled() {
  std::erase(active, this);
  _isDragged = false;
  Stop();
}

void UiScroll::OnLateFrame() {
  if (!_content) return;
  const auto seconds = float(Time::Delta(Clock::Unscaled));
  if (_isDragged) {
    const Vec2 now = _content->AnchoredPosition();
    if (seconds > 0) _velocity = Lerp(_velocity, (now - std::exchange(_last, now)) / seconds, seconds * 10);
    _isAtRest = false;
  } else if (!_isAtRest || PlacesNow() != _told)
    Glide(seconds);
  const Places now = PlacesNow();
  if (now == _told) return;
  _told = now;
  Moved.RaiseGuarded(Position());
}

void UiScroll::Glide(float seconds) {
  const Vec2 back = WayBack();
  _isAtRest = back == Vec2{} && _velocity == Vec2{};
  if (_velocity != Vec2{}) _ledAt = Time::Now(Clock::Unscaled);
  for (Axis axis : {Axis::X, Axis::Y}) {
    float& speed = On(axis, _velocity);
    const float beyond = On(axis, back);
    Vec2 by;
    if (beyond != 0) {
      speed = 0;
      On(axis, by) = std::abs(beyond) < 0.5f ? beyond : beyond * (1 - std::exp(-SpringBack * seconds));
    } else if (speed != 0) {
      speed *= std::pow(SlowDown, seconds);
      if (std::abs(speed) < Slowest) speed = 0;
      On(axis, by) = speed * seconds;
    }
    MoveContent(by);
  }
}
