// Shows the pin of a dungeon's door on the map for as long as the hero may enter there. The name of the pin's object is
// the `DoorMarker` of its dungeon.
#pragma once
#include "engine/scene/component.hpp"

class GenericMapIndicatorPoint;

class DungeonDoorMarker : public Component {
 public:
  bool DoorGuarded() const { return _doorGuarded; }
  bool IsShown() const;

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void Refresh();

  Ref<GenericMapIndicatorPoint> _indicator;
  bool _doorGuarded = false;  // a guard must be beaten first
};
