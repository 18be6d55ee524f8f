// One row of the river that a sunk block makes passable.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/scene/transform.hpp"

class NavObstacle;

class HewnCaveCausewayBay : public Component {
 public:
  Transform& Seat() const { return *_seat; }  // where a block is lined up before it sinks
  void Show(bool isFilled);
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _seat;
  Ref<NavObstacle> _gap;  // keeps paths from leading through the bay until it is filled
  Ref<SceneObject> _dry;  // the floor, once it is filled
};
