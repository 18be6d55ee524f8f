/*
 * Keeps the scale of the map's content, the slider and the saved slider position in step. Wheel,
 * triggers, pinch and slider each work out a zoom and pass it to UpdateZoom, which scales about a
 * screen point and tells listeners. Code moves the slider quietly, so that its own changes don't
 * come back as the player's.
 */
#include "game/ui/windows/dungeons/map/dungeon_map_zoom.hpp"

#include "engine/input/input.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/gestures/rect_transform_extension.hpp"
#include "game/ui/kit/gestures/zoom_input.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dungeons/map/window_dungeon_map.hpp"

REGISTER_TYPE(DungeonMapZoom);

// Position 0.5 gives 0.25 + 0.5 * 1.75 = 1.125. Positions outside 0 to 1 are clamped to the ends.
static float ZoomAt(float position) {
  return Lerp(DungeonMapZoom::MinZoom, DungeonMapZoom::MaxZoom, Clamp01(position));
}
static float PositionOf(float zoom) { return InverseLerp(DungeonMapZoom::MinZoom, DungeonMapZoom::MaxZoom, zoom); }

void DungeonMapZoom::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("multiTouch", _multiTouch, Fill::Child);
  f("zoom", _zoom, Fill::Required);
}

ObservableProperty<float>& DungeonMapZoom::SavedPosition() {
  return Facade::Storage->CurrentCharacterStorage().Progress.Dungeons.UiZoomMap;
}

float DungeonMapZoom::Value() const { return _map->Content().LocalScale().X; }

void DungeonMapZoom::Begin() {
  _multiTouch->PinchOver(_map->Scroll(), {this, &DungeonMapZoom::Pinch});
  _zoom->SetValueQuietly(SavedPosition());
  _zoom->Changed.Add(this, [this](float position) {
    UpdateZoom(_map->Viewport().ScreenRect().Center(), ZoomAt(position));
    SavedPosition() = position;
  });
  // Set directly, without UpdateZoom, so the first scale raises no ZoomChanged.
  _map->Content().SetLocalScale(Vec3::One * ZoomAt(SavedPosition()));
}

void DungeonMapZoom::UpdateZoom(Vec2 screenPivot, float zoom) {
  _map->StopMoving();  // the target of the movement was calculated for the old zoom
  RectTransformExtension::ScaleAbout(_map->Content(), screenPivot,
                                     [&] { _map->Content().SetLocalScale(Vec3::One * zoom); });
  ZoomChanged.RaiseGuarded();
}

// Saves what the slider holds after the change, so that slider and saved position agree.
void DungeonMapZoom::MoveSliderTo(float position) {
  _zoom->SetValueQuietly(position);
  SavedPosition() = _zoom->Value();
}

void DungeonMapZoom::OnFrame() {
  constexpr float Least = 0.001f;
  // Keeps the wheel and triggers from zooming the map while another window lies above it.
  if (WindowManager::ActiveWindows.Topmost() != _map) return;
  const float turned = Input::LastUsed(DeviceKind::Mouse) ? Input::Value(MouseControl::Scroll).Y : 0;
  if (std::abs(turned) > Least) Scroll(turned, Input::Value(MouseControl::Position));
  const float held = ZoomInput::TurnedByTriggers();
  if (held != 0) Scroll(held, _map->Viewport().ScreenRect().Center());
}

void DungeonMapZoom::Scroll(float amount, Vec2 screenPivot) {
  // Adds in slider positions, not in zoom, so equal turns move the slider equally far. An amount
  // of WheelPerSlider covers its whole length.
  MoveSliderTo(PositionOf(Value()) + amount / ZoomInput::WheelPerSlider);
  UpdateZoom(screenPivot, ZoomAt(_zoom->Value()));
}

// First scales about the old middle of the fingers, then moves the content so that the point there
// follows to the new middle. At zoom 1 a size ratio of 3 is limited to 2.
void DungeonMapZoom::Pinch(const MultitouchHandler::Gesture& gesture) {
  const float zoom = std::clamp(Value() * gesture.SizeRatio(), MinZoom, MaxZoom);
  UpdateZoom(gesture.PreviousCenter(), zoom);
  MoveSliderTo(PositionOf(zoom));
  RectTransformExtension::MoveWithScreenPoint(_map->Content(), gesture.PreviousCenter(), gesture.Center);
}
