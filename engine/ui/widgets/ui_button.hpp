#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiButton : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  Event<> Clicked;  // by a pointer, a key or the gamepad

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
};
