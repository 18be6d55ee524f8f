// Components that hand what a pointer does on to whoever listens.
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
  Event<> PointerUp;  // of any button
  void OnPointerUp(PointerEvent& event) override;
};
