// Zooms a mastery tree by its slider, the mouse wheel, two fingers or the triggers of a gamepad.
#pragma once
#include "game/ui/kit/gestures/multitouch_handler.hpp"

class UiRect;
class UiScroll;
class UiSlider;

class MasteryTreeZoom : public Component, public IScroll {
 public:
  static constexpr float MinZoom = 0.5f, MaxZoom = 1;

  void Begin();  // fully zoomed out; the scroll view must have its content

  void OnCreated() override;
  void OnFrame() override;
  void OnScroll(PointerEvent& event) override { Turn(event.Scroll.Y, event.Position); }
  void Describe(Fields& f) override;

 private:
  static float ScaleAt(float position);  // of the slider
  static float PositionOf(float scale);
  void ZoomTo(float position, Vec2 screenPoint);  // the point at `screenPoint` stays in place
  void Turn(float amount, Vec2 screenPoint);
  void Pinch(const MultitouchHandler::Gesture& gesture);
  Vec2 ViewCentre() const;

  Ref<UiScroll> _scroll;
  Ref<MultitouchHandler> _multiTouch;
  Ref<UiSlider> _slider;
};
