// Scales the content of the dungeon's map: the wheel about the pointer, two fingers about their middle, slider and
// triggers about the middle of the view.
#pragma once
#include "game/core/observable_property.hpp"
#include "game/ui/kit/gestures/multitouch_handler.hpp"

class UiSlider;
class Window_DungeonMap;

class DungeonMapZoom : public Component {
 public:
  static constexpr float MinZoom = 0.25f, MaxZoom = 2;

  Event<> ZoomChanged;
  float Value() const;  // the scale of the content

  void Begin();  // with the saved zoom
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  static ObservableProperty<float>& SavedPosition();
  void Scroll(float amount, Vec2 screenPivot);
  void UpdateZoom(Vec2 screenPivot, float zoom);
  void MoveSliderTo(float position);
  void Pinch(const MultitouchHandler::Gesture& gesture);

  Ref<Window_DungeonMap> _map;
  Ref<MultitouchHandler> _multiTouch;
  Ref<UiSlider> _zoom;
};
