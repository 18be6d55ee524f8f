// What gear, masteries and things in the world implement to take part in how the hero moves.
#pragma once
#include <optional>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class PlayerMover;

struct FallingDown {
  bool IsBlow = false;  // he is knocked down; else he has dropped from a height
  std::optional<Vec3> AttackerDirection;
  float Height = 0;
};

// Turns a fall into a roll.
class IFallRoll {
 public:
  virtual ~IFallRoll() = default;
  virtual bool Allows(const FallingDown& fall) = 0;
  virtual void Rolled(const FallingDown& fall) = 0;  // once the roll has begun
};

// Another way of standing and walking: crouched.
class ILocomotionStance {
 public:
  virtual ~ILocomotionStance() = default;
  virtual Name LocomotionOf(Name standing, float& crossFade) = 0;  // may lengthen the fade
  virtual float StepVolume() const = 0;
  virtual float BushRustleVolume() const = 0;
};

// On the object of a collider that wants to know when the hero walks on it or into it.
class ICharacterControllerCollide {
 public:
  virtual ~ICharacterControllerCollide() = default;
  virtual void Collide(const ControllerHit& hit) = 0;
};

// Works in every frame, after the mover's own update.
class PlayerMoverExtension : public Component {
 public:
  virtual void UpdateWith(PlayerMover& mover) = 0;
};
