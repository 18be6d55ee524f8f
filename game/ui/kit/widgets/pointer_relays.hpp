// Components that raise events for what a pointer does.
#pragma once
#include "engine/ui/widgets/ui_slider.hpp"

class PointerClickHandler : public Component, public IPointerClick {
 public:
  Event<PointerEvent&> Clicked;
  void OnPointerClick(PointerEvent& event) override { Clicked.RaiseGuarded(event); }
};

class DropHandler : public Component, public IDrop {
 public:
  Event<PointerEvent&> Dropped;
  void OnDrop(PointerEvent& event) override { Dropped.RaiseGuarded(event); }
};

class SliderWithEvents : public UiSlider {
 public:
  Event<> PointerUp;  // raised for every mouse button
  void OnPointerUp(PointerEvent& event) override;
};
