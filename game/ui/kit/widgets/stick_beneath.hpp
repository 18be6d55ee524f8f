// For what lies over the zone of the movement stick: a tap is its own, a drag steers the hero.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class StickBeneath : public Component, public IDragBegin, public IDrag {
 public:
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent&) override {}  // by then it is the stick's
};
