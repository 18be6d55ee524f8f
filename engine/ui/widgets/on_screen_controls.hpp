// Widgets with which a finger works a virtual gamepad. One object may have one of each: held, dragged and tapped.
#pragma once
#include <optional>

#include "engine/input/on_screen_control.hpp"
#include "engine/ui/pointer_event.hpp"

class UiRect;

// Down for as long as the pointer that pressed it stays down, wherever that slides.
class OnScreenButton : public OnScreenControl, public IPressedUnseen, public IPointerDown, public IPointerUp {
 public:
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDisabled() override;

 private:
  std::optional<int> _pointer;
};

// Pressed and released at once by a click.
class OnScreenTap : public OnScreenControl, public IPressedUnseen, public IPointerClick {
 public:
  void OnPointerClick(PointerEvent&) override {
    Send(1);
    Send(0);
  }
};

// Pushed by dragging away from where it was pressed. A drag is no click.
class OnScreenStick : public OnScreenControl, public IPressedUnseen, public IDrag, public IDragEnd {
 public:
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent&) override { Push({}); }
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void Push(Vec2 value);

  float _range = 50;  // of a full push, in its own units
  Ref<UiRect> _knob;  // follows the finger, if there is one
};
