// One zoom runs through the map's two views, the regions and the map itself. Between them stands a wall, at which
// sliders, wheel, fingers and triggers stop. A new turn or press crosses it, and a pinch does if the last one ended
// there. A slider crosses it only if its handle is dropped on the other view's sign.
#pragma once
#include "game/save/schema/map/map.hpp"
#include "game/ui/kit/gestures/multitouch_handler.hpp"
#include "game/ui/windows/map/zoom/map_wheel_wall.hpp"
#include "game/ui/windows/map/zoom/map_zoom_hint.hpp"

class DropHandler;
class UiGroup;
class UiSlider;
class Window_Map;

class MapZoom : public Component {
 public:
  static constexpr float MinZoom = 0.25f, MaxZoom = 2, RegionsMinZoom = 0.1f, RegionsMaxZoom = 0.25f;

  Event<> ZoomChanged;  // when the pins have their new size
  float Value() const;  // the scale of the content
  bool IsRegionsView() const;
  bool IsAtZoomWall(MapZoomHintDirection direction) const;
  std::optional<MapZoomHintDirection> ZoomLimitReached() const;

  void Begin();  // with the saved zoom
  // Unless the regions are shown: zooms out, at most to MinZoom, until `other` is visible while `middle` is in the
  // centre. The player's own zoom returns when the map is opened again.
  void ShowBoth(Vec3 middle, Vec3 other);
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct View {
    MapContentTypes Type;
    float Least, Most;
    Ref<UiSlider> Slider;
    Ref<DropHandler> DropToLeave;

    float ZoomAt(float position) const { return Lerp(Least, Most, position); }
    float PositionOf(float zoom) const { return InverseLerp(Least, Most, zoom); }
    ObservableProperty<float>& SavedPosition() const;
  };
  const View& Shown() const { return IsRegionsView() ? _regions : _detailed; }
  void Listen(const View& view, const View& other, MapZoomHintDirection towardsWall);

  void UpdateZoom(Vec2 screenPivot, FunctionRef<void()> change);
  Vec2 ViewportCentre() const;
  Vec2 PointerPivot() const;
  void SetLocalScale(float zoom);
  void MoveSliderTo(float position);
  bool CrossWall(MapZoomHintDirection direction);
  void FadeMapAndRegions();

  void ReadWheel();
  void ReadTriggers();
  void Scroll(float amount, Vec2 screenPivot);
  void Pinch(const MultitouchHandler::Gesture& gesture);

  Task<> LoadZoomHint(double openedAt);
  void NoticeZoomWall(MapZoomHintDirection direction, MapZoomHintInput input);

  Ref<Window_Map> _map;
  Ref<MultitouchHandler> _multiTouch;
  View _detailed{MapContentTypes::Map, MinZoom, MaxZoom};
  View _regions{MapContentTypes::Regions, RegionsMinZoom, RegionsMaxZoom};
  Ref<UiSlider> _globalZoomIndicator;
  Ref<UiGroup> _mapCanvasGroup, _regionsCanvasGroup, _wholeMapAtlas;
  MapWheelWall _wheelWall;

  Ref<MapZoomHint> _zoomHint;
  std::optional<MapContentTypes> _currentContent;  // the view that was faded in last
  bool _canChangeMapContentMultiTouch = false, _triggerWasHeld = false;
};
