// A volume that pushes loose things: away from its object's position, or along its forward axis.
#pragma once
#include "engine/scene/scene_object.hpp"

class ForceTrigger : public Component {
 public:
  enum class Direction : uint8_t { FromCenter, Forward };

  void OnTriggerStay(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  Direction _direction = Direction::FromCenter;
  float _force = 50;
};
