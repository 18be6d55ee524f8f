// Widgets on the screen that act as controls of a virtual gamepad. An object can have one of each kind, for holding,
// dragging and tapping.
#pragma once
#include <optional>

#include "engine/input/on_screen_control.hpp"
#include "engine/ui/pointer_event.hpp"

class UiRect;

// A button that stays pressed until the pointer that pressed it is released, even if the pointer slides away.
class OnScreenButton : public OnScreenControl, public IPressedUnseen, public IPointerDown, public IPointerUp {
 public:
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDisabled() override;

 private:
  std::optional<int> _pointer;
};

// A button that a click presses and releases at once.
class OnScreenTap : public OnScreenControl, public IPressedUnseen, public IPointerClick {
 public:
  void OnPointerClick(PointerEvent&) override {
    Send(1);
    Send(0);
  }
};

// A stick that is pushed by dragging away from the place of the press. A drag doesn't click.
class OnScreenStick : public OnScreenControl, public IPressedUnseen, public IDrag, public IDragEnd {
 public:
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent&) override { Push({}); }
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void Push(Vec2 value);

  float _range = 50;  // the distance of a full push, in the widget's units
  Ref<UiRect> _knob;  // follows the finger; may be null
};
