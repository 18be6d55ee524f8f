/*
 * Keeps the content's scale, the two sliders, the saved zoom and the shown view in step. Wheel,
 * triggers, pinch and sliders go through UpdateZoom, which stops a running movement, applies the
 * change about a point on the screen and refreshes the layers. For wheel, triggers and pinch,
 * CrossWall may first switch the view, and MoveSliderTo then sets slider, save and scale. The view
 * lives in the saved data, so Shown() gives the new one as soon as it is written there.
 */
#include "game/ui/windows/map/zoom/map_zoom.hpp"

#include "engine/input/input.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/ui/kit/gestures/rect_transform_extension.hpp"
#include "game/ui/kit/gestures/zoom_input.hpp"
#include "game/ui/kit/widgets/pointer_relays.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/map/layers/fade.hpp"
#include "game/ui/windows/map/layers/map_tiles.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "game/ui/windows/map/window_map.hpp"

REGISTER_TYPE(MapZoom);

namespace {
// The views meet at 0.25, and each threshold lies 0.01 inside its view. So 0.255 in the detailed
// view already counts as being at the wall, and rounding cannot keep the wall out of reach.
constexpr float OutWall = 0.26f, InWall = 0.24f;
constexpr double ViewFadeSeconds = 0.5;

MapZoomHintDirection ZoomDirection(float change) {
  return change < 0 ? MapZoomHintDirection::Out : MapZoomHintDirection::In;
}
}  // namespace

void MapZoom::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("multiTouch", _multiTouch, Fill::Child);
  f("mapZoom", _detailed.Slider, Fill::Required);
  f("regionsZoom", _regions.Slider, Fill::Required);
  f("mapZoomToMapRegionsDrop", _detailed.DropToLeave, Fill::Required);
  f("regionsZoomToMapDrop", _regions.DropToLeave, Fill::Required);
  f("globalZoomIndicator", _globalZoomIndicator, Fill::Required);
  f("mapCanvasGroup", _mapCanvasGroup, Fill::Required);
  f("regionsCanvasGroup", _regionsCanvasGroup, Fill::Required);
  f("wholeMapAtlas", _wholeMapAtlas, Fill::Required);
  f("wheelWall", _wheelWall);
}

ObservableProperty<float>& MapZoom::View::SavedPosition() const {
  return Type == MapContentTypes::Regions ? Window_Map::Saved().UiZoomRegions : Window_Map::Saved().UiZoomMap;
}

float MapZoom::Value() const { return _map->Content().LocalScale().X; }
bool MapZoom::IsRegionsView() const { return Window_Map::Saved().MapContentType == MapContentTypes::Regions; }

bool MapZoom::IsAtZoomWall(MapZoomHintDirection direction) const {
  if (direction == MapZoomHintDirection::Out) return !IsRegionsView() && Value() <= OutWall;
  return IsRegionsView() && Value() >= InWall;
}

std::optional<MapZoomHintDirection> MapZoom::ZoomLimitReached() const {
  for (auto direction : MapZoomHint::Directions)
    if (IsAtZoomWall(direction)) return direction;
  return std::nullopt;
}

void MapZoom::Begin() {
  Listen(_detailed, _regions, MapZoomHintDirection::Out);
  Listen(_regions, _detailed, MapZoomHintDirection::In);
  _multiTouch->PinchOver(_map->Scroll(), {this, &MapZoom::Pinch},
                         {this, [this] { _canChangeMapContentMultiTouch = ZoomLimitReached().has_value(); }});

  SetLocalScale(Shown().ZoomAt(Shown().SavedPosition()));
  // Quietly, because the Changed handler writes its slider's view into the save. Setting both
  // sliders aloud would end in the regions view, whichever had been saved.
  for (const View* view : {&_detailed, &_regions}) view->Slider->SetValueQuietly(view->SavedPosition());
  FadeMapAndRegions();
  LoadZoomHint(Time::Now(Clock::Unscaled)).Detach();
}

void MapZoom::ShowBoth(Vec3 middle, Vec3 other) {
  constexpr Vec2 SeenShare{0.26f, 0.4f};  // of the viewport, from its centre: controls and a panel lie over the rest
  const Vec2 seen = _map->Viewport().LocalRect().Size() * SeenShare / _map->Frame().PPU;
  const float east = std::abs(other.X - middle.X), north = std::abs(other.Z - middle.Z);
  // Distances below a metre count as one, which avoids a division by zero. If 130 by 100 metres
  // are seen at scale 1 and `other` lies 260 east and 50 north, the zoom is min(130 / 260, 100 /
  // 50) = 0.5.
  const float zoom = std::min(seen.X / std::max(east, 1.f), seen.Y / std::max(north, 1.f));
  if (IsRegionsView() || zoom >= Value()) return;

  // Neither this nor the next line touches SavedPosition, so the player's own zoom stays in the
  // save.
  _detailed.Slider->SetValueQuietly(_detailed.PositionOf(std::max(zoom, MinZoom)));
  SetLocalScale(_detailed.ZoomAt(_detailed.Slider->Value()));
  FadeMapAndRegions();
}

void MapZoom::Listen(const View& view, const View& other, MapZoomHintDirection towardsWall) {
  view.Slider->Changed.Add(this, [this, &view, towardsWall](float position) {
    UpdateZoom(PointerPivot(), [&] {
      Window_Map::Saved().MapContentType = view.Type;
      SetLocalScale(view.ZoomAt(position));
      view.SavedPosition() = position;
    });
    NoticeZoomWall(towardsWall, MapZoomHintInput::Slider);
  });
  view.DropToLeave->Dropped.Add(this, [this, &view, &other](PointerEvent& drop) {
    // Other things can be dropped on the sign too; only the handle of this view's own slider
    // counts.
    if (!drop.Dragged || drop.Dragged->FindAbove<UiSlider>() != view.Slider) return;
    UpdateZoom(PointerPivot(), [&] {
      Window_Map::Saved().MapContentType = other.Type;
      SetLocalScale(Value());  // pins and tiles depend on the view too
    });
  });
}

Vec2 MapZoom::ViewportCentre() const { return _map->Viewport().ScreenRect().Center(); }

Vec2 MapZoom::PointerPivot() const {
  return Input::LastUsed(DeviceKind::Mouse) ? Input::Value(MouseControl::Position) : ViewportCentre();
}

void MapZoom::UpdateZoom(Vec2 screenPivot, FunctionRef<void()> change) {
  // Begin and ShowBoth set the scale without this method, so they stop no movement.
  _map->StopMoving();  // the target of the movement was calculated for the old zoom
  RectTransformExtension::ScaleAbout(_map->Content(), screenPivot, change);
  FadeMapAndRegions();
  if (_zoomHint && _zoomHint->IsShown() && !IsAtZoomWall(_zoomHint->ShownDirection())) _zoomHint->Hide();
}

void MapZoom::SetLocalScale(float zoom) {
  _map->Content().SetLocalScale(Vec3::One * zoom);
  _map->Tiles().UpdateTileLevels();
  _map->Pins().Rescale();
  ZoomChanged.RaiseGuarded();
}

void MapZoom::MoveSliderTo(float position) {
  const View& view = Shown();
  view.Slider->SetValueQuietly(position);
  // Read back from the slider, in case it has limited `position`: scrolling out at the lower end
  // asks for a value below 0.
  view.SavedPosition() = view.Slider->Value();
  SetLocalScale(view.ZoomAt(view.Slider->Value()));
}

bool MapZoom::CrossWall(MapZoomHintDirection direction) {
  if (!IsAtZoomWall(direction)) return false;
  const bool goesOut = direction == MapZoomHintDirection::Out;
  Window_Map::Saved().MapContentType = goesOut ? MapContentTypes::Regions : MapContentTypes::Map;
  // Shown() is already the new view here. Its slider starts at the end next to the wall: 1 in the
  // regions and 0 in the detailed view both stand for 0.25. The scale is left to MoveSliderTo,
  // which the callers run next.
  Shown().Slider->SetValueQuietly(goesOut ? 1 : 0);
  return true;
}

void MapZoom::FadeMapAndRegions() {
  const bool inRegions = IsRegionsView();
  // The regions fill the lower half of the indicator and the detailed view the upper. A slider at
  // 0.4 gives 0.2 in the regions and 0.7 in the detailed view.
  _globalZoomIndicator->SetValueQuietly((inRegions ? 0 : 0.5f) + Clamp01(Shown().Slider->Value()) * 0.5f);
  // Fades only when the view has changed. _currentContent is empty at first, so the first call
  // sets up the layers in any case.
  if (std::exchange(_currentContent, Shown().Type) == Shown().Type) return;

  FadeLayer(*_mapCanvasGroup, !inRegions, ViewFadeSeconds);
  FadeLayer(*_regionsCanvasGroup, inRegions, ViewFadeSeconds);
  FadeLayer(*_wholeMapAtlas, inRegions, ViewFadeSeconds);
  _detailed.Slider->Object().SetActive(!inRegions);
  _regions.Slider->Object().SetActive(inRegions);
}

// Does nothing while another window lies over the map: then the wheel scrolls only what is in that window.
void MapZoom::OnFrame() {
  if (WindowManager::ActiveWindows.Topmost() != _map) return;
  if (Input::LastUsed(DeviceKind::Mouse)) ReadWheel();
  ReadTriggers();
}

void MapZoom::ReadWheel() {
  constexpr float Least = 0.001f;
  const float turned = Input::Value(MouseControl::Scroll).Y;
  const float amount = std::abs(turned) > Least ? std::abs(turned) : 0;
  const auto direction = ZoomDirection(turned);
  const bool atWall = amount > 0 && IsAtZoomWall(direction);
  // Called before the return below, as the wall also learns the usual frame time from frames in
  // which the wheel rests.
  const bool stops = _wheelWall.Stops(Time::Now(Clock::Unscaled), Time::Delta(Clock::Unscaled), amount, atWall);
  if (amount == 0) return;
  if (!stops) Scroll(turned, PointerPivot());
  NoticeZoomWall(direction, MapZoomHintInput::Wheel);
}

void MapZoom::ReadTriggers() {
  const float turned = ZoomInput::TurnedByTriggers();
  // Noted before any return, so that a release is seen. Holding the trigger stops at the wall;
  // after one frame without it, the next press gets past the check and Scroll crosses.
  const bool wasHeld = std::exchange(_triggerWasHeld, turned != 0);
  if (turned == 0 || (wasHeld && IsAtZoomWall(ZoomDirection(turned)))) return;
  Scroll(turned, ViewportCentre());
}

void MapZoom::Scroll(float amount, Vec2 screenPivot) {
  UpdateZoom(screenPivot, [&] {
    // Has to come before MoveSliderTo, so that the position is worked out in the view that is
    // shown afterwards.
    CrossWall(ZoomDirection(amount));
    MoveSliderTo(Shown().PositionOf(Value()) + amount / ZoomInput::WheelPerSlider);
  });
}

void MapZoom::Pinch(const MultitouchHandler::Gesture& gesture) {
  const auto direction = ZoomDirection(gesture.SizeDelta);
  UpdateZoom(gesture.PreviousCenter(), [&] {
    // The flag is used up by the crossing, so one pinch cannot go back and forth through the wall.
    if (_canChangeMapContentMultiTouch && gesture.SizeDelta != 0 && CrossWall(direction))
      _canChangeMapContentMultiTouch = false;
    // The ratio applies to the scale, not to the slider: at 0.5, fingers spread by 1.2 give 0.6,
    // which is position 0.2 in the detailed view.
    MoveSliderTo(Shown().PositionOf(Value() * gesture.SizeRatio()));
  });
  // Follows the scaling, which was done about the previous centre; now the content moves on with
  // the fingers.
  RectTransformExtension::MoveWithScreenPoint(_map->Content(), gesture.PreviousCenter(), gesture.Center);
  if (gesture.SizeDelta != 0) NoticeZoomWall(direction, MapZoomHintInput::Pinch);
}

Task<> MapZoom::LoadZoomHint(double openedAt) {
  if (!MapZoomHint::AnyLeft()) co_return;
  const Ref<SceneObject> hint = co_await Assets::Spawn("MapZoomHint", Place::Under(Tf()));
  if (!hint) co_return;  // the window was closed meanwhile
  _zoomHint = hint->Find<MapZoomHint>();
  _zoomHint->Init(&_detailed.Slider->Area(), &_regions.Slider->Area());
  _zoomHint->OfferAtOpening(openedAt, {this, &MapZoom::ZoomLimitReached}).Detach();
}

void MapZoom::NoticeZoomWall(MapZoomHintDirection direction, MapZoomHintInput input) {
  // The hint is null while it is still loading, and stays so if none was left to show.
  if (_zoomHint && IsAtZoomWall(direction)) _zoomHint->Offer(direction, input);
}
