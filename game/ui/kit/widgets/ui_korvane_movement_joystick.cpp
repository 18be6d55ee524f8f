/*
 * Turns the drag of one finger into a vector and sends it to the input router once per frame. A
 * press stores the finger's id, and events with another id are ignored until Release clears it.
 * The layout found in OnCreated is kept as the base to which the player's settings are added, so
 * ApplyLayout can run repeatedly without its offsets adding up.
 */
#include "game/ui/kit/widgets/ui_korvane_movement_joystick.hpp"

#include "engine/data/types.hpp"
#include "engine/input/on_screen_control.hpp"
#include "engine/ui/screen_space.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/vector_extensions.hpp"
#include "game/ui/kit/widgets/keep_on_screen.hpp"

REGISTER_TYPE(UIKorvaneMovementJoystick);

// In the order of enabling: if zones overlap, At returns the stick that was enabled first.
static std::vector<UIKorvaneMovementJoystick*> enabledSticks;

Ref<UIKorvaneMovementJoystick> UIKorvaneMovementJoystick::At(Vec2 screen) {
  for (auto* stick : enabledSticks)
    if (stick->Zone().ScreenRect().Contains(screen)) return stick;
  return nullptr;
}

void UIKorvaneMovementJoystick::Describe(Fields& f) {
  f("inputRouter", _inputRouter, Fill::Child);
  f("background", _background, Fill::Required);
  f("handle", _handle, Fill::Required);
  f("deadZone", _deadZone);
}

UiRect& UIKorvaneMovementJoystick::Zone() const { return *Find<UiRect>(); }

Vec2 UIKorvaneMovementJoystick::HomePosition() const {
  return _defaultStickPosition + ToV2(_settings->MoveStick().AnchoredPosition);
}

void UIKorvaneMovementJoystick::OnCreated() {
  _settings = &Facade::Storage->SharedStorage->Settings.MobileUI;
  // These must be read before the first ApplyLayout, which overwrites the zone's offsets and moves
  // the base.
  _defaultZoneOffsetMin = Zone().OffsetMin();
  _defaultZoneOffsetMax = Zone().OffsetMax();
  _defaultStickPosition = _background->AnchoredPosition();
  for (IObservableProperty<>* setting : std::initializer_list<IObservableProperty<>*>{
           &_settings->MoveStickMode, &_settings->Scale, &_settings->MoveStick().AnchoredPosition,
           &_settings->MoveStick().LocalScale, &_settings->MoveStickZone.OffsetMin,
           &_settings->MoveStickZone.OffsetMax})
    setting->ValueChanged.Add(this, [this](IObservableProperty<>&) { ApplyLayout(); });
}

void UIKorvaneMovementJoystick::OnFrame() {
  _inputRouter->Send(_input);
  const Rect zone = Zone().ScreenRect();
  // When the zone moves or changes its size on the screen, the resting place is worked out again.
  // A held stick stays under its finger, and goes home on release.
  if (std::exchange(_shownZone, zone) != zone && !_pointerId) GoHome();
}

void UIKorvaneMovementJoystick::GoHome() {
  _background->SetAnchoredPosition(HomePosition());
  KeepOnScreen(*_background);
}

void UIKorvaneMovementJoystick::OnEnabled() { enabledSticks.push_back(this); }

void UIKorvaneMovementJoystick::OnDisabled() {
  std::erase(enabledSticks, this);
  // Release needs the settings for the home position, and they are null until OnCreated has run.
  if (_settings) Release();
  if (_inputRouter) _inputRouter->Send(Vec2());  // otherwise the hero would keep running
}

void UIKorvaneMovementJoystick::ApplyLayout() {
  const MobileUIArea& zone = _settings->MoveStickZone;
  Zone().SetOffsets(_defaultZoneOffsetMin + ToV2(zone.OffsetMin), _defaultZoneOffsetMax + ToV2(zone.OffsetMax));
  _background->SetLocalScale(Vec3::One * _settings->MoveStick().LocalScale.Value() * _settings->Scale.Value());
  if (!_pointerId) GoHome();
}

void UIKorvaneMovementJoystick::Release() {
  _pointerId.reset();
  _input = {};
  _handle->SetAnchoredPosition({});
  GoHome();
}

void UIKorvaneMovementJoystick::OnPointerDown(PointerEvent& event) {
  if (_pointerId) return;
  _pointerId = event.Id;
  // Unless the stick is fixed, its base jumps to the finger, so the OnDrag below starts from about
  // zero. A fixed stick is deflected by the press itself.
  if (_settings->MoveStickMode != MoveStickModes::MoveStickFixed) MoveBaseTo(event.Position, event.PressCamera.Get());
  OnDrag(event);
}

void UIKorvaneMovementJoystick::OnPointerUp(PointerEvent& event) {
  if (_pointerId == event.Id) Release();
}

void UIKorvaneMovementJoystick::OnDrag(PointerEvent& event) {
  if (_pointerId != event.Id) return;
  const Camera* camera = event.PressCamera.Get();
  const Rect base = _background->LocalRect();
  auto onScreen = [&](float x) { return ScreenSpace::Of(_background->ToWorld({x, base.Center().Y, 0}), camera); };
  const Vec2 centre = onScreen(base.Center().X);
  // Measured between two projected points, so the radius is in pixels like the event's position
  // and includes the scale of the base.
  const float radius = Distance(centre, onScreen(base.Max.X));
  // A base without width would cause a division by zero below.
  if (radius <= 0) return;

  const Vec2 raw = (event.Position - centre) / radius;
  const Vec2 value = ClampLength(raw, 1);
  // The base trails a finger that leaves it. With a radius of 100 and the finger 150 to the right
  // of the centre, raw is 1.5 and value is 1, so the base moves 50 to the right and the finger is
  // on its rim.
  if (_settings->MoveStickMode == MoveStickModes::MoveStickDynamic && Length(raw) > 1)
    MoveBaseTo(event.Position - value * radius, camera);
  // Values beyond the dead zone aren't rescaled: with a dead zone of 0.2, a length of 0.19 gives
  // 0, but 0.2 stays 0.2.
  _input = Length(value) < _deadZone ? Vec2() : value;
  _handle->SetAnchoredPosition(base.Size() * _input * 0.5f);
}

void UIKorvaneMovementJoystick::MoveBaseTo(Vec2 screen, const Camera* camera) {
  const UiRect& parent = *_background->Parent()->Find<UiRect>();
  // Converts a point in the parent's space to an offset from the base's anchor. If the parent is
  // 400 wide and starts at -200, and the anchor is at 0.25, a point at 50 becomes 50 + 200 - 100 =
  // 150.
  if (auto point = parent.ScreenToLocal(screen, camera))
    _background->SetAnchoredPosition(*point - parent.LocalRect().Min - parent.Size() * _background->AnchorMin());
}
