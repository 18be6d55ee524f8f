#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiButton : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  Event<> Clicked;  // by a pointer, or by submit while it has the focus

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
};
