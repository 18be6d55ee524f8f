// A current or a whirlpool: it carries along whoever stands in its trigger.
#pragma once
#include "engine/physics/character_controller.hpp"

// On the object of a character that no current carries along, such as a wraith, which floats above the water.
class IUnmovedByFlow {
 public:
  virtual ~IUnmovedByFlow() = default;
};

class CharacterFlowForce : public Component {
 public:
  enum class Direction : uint8_t { Forward, Radial };  // along its object's forward axis, or towards the object

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool HasLeft(Ref<CharacterController> controller) const;

  float _speed = 0;
  Direction _direction = Direction::Forward;
  Ref<Collider> _volume;
  std::vector<Ref<CharacterController>> _controllers;
};
