// Interfaces through which gear, masteries and things in the world change how the hero moves, or react to it.
#pragma once
#include <optional>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class PlayerMover;

struct FallingDown {
  bool IsBlow = false;  // he is knocked down; if false, he has dropped from a height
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

// Another way of standing and walking, such as crouched.
class ILocomotionStance {
 public:
  virtual ~ILocomotionStance() = default;
  virtual Name LocomotionOf(Name standing, float& crossFade) = 0;  // may lengthen the fade
  virtual float StepVolume() const = 0;
  virtual float BushRustleVolume() const = 0;
};

// Belongs on the object of a collider. It is notified when the hero walks on that collider or into it.
class ICharacterControllerCollide {
 public:
  virtual ~ICharacterControllerCollide() = default;
  virtual void Collide(const ControllerHit& hit) = 0;
};

// Called in every frame, after the mover's own update, if the mover's field `extensions` names it.
class PlayerMoverExtension : public Component {
 public:
  virtual void UpdateWith(PlayerMover& mover) = 0;
};
