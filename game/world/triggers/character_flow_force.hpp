// A current or a whirlpool: it carries along whoever stands in its trigger.
#pragma once
#include "engine/physics/character_controller.hpp"

// Beside the controller of somebody who floats above all that: a wraith.
class IUnmovedByFlow {
 public:
  virtual ~IUnmovedByFlow() = default;
};

class CharacterFlowForce : public Component {
 public:
  enum class Direction : uint8_t { Forward, Radial };  // along its object, or towards it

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
