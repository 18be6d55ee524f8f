// For controls that lie over the zone of the movement stick: a tap presses the control, a drag moves the hero.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class StickBeneath : public Component, public IDragBegin, public IDrag {
 public:
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent&) override {}  // without an IDrag, OnDragBegin isn't called
};
