// Shows a frame while its object has the focus.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class UiGraphic;

class UISelectedFrame : public Component, public ISelect, public IDeselect {
 public:
  void OnEnabled() override;
  // A disabled component shows no frame, even if its object is still selected. OnEnabled looks the
  // selection up again.
  void OnDisabled() override { Show(false); }
  void OnSelect() override { Show(true); }
  void OnDeselect() override { Show(false); }
  void Describe(Fields& f) override { f("frame", _frame, Fill::Required); }

 private:
  // Does nothing if there is no frame.
  void Show(bool shown);
  Ref<UiGraphic> _frame;
};
