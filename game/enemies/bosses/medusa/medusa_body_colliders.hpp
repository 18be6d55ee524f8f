// The colliders of Medusa's body. They break fragile things that they hit, and her tail, while it sweeps, knocks down a
// hero who runs into it.
#pragma once
#include "game/player/movement/mover_extensions.hpp"

class Fragile;

class MedusaAiColliderBase : public Component {
 public:
  void OnCollisionEnter(const Collision& collision) override;

 protected:
  static bool BreaksToucher(const ControllerHit& hit);  // breaks it if it is fragile; returns whether it was
};

class MedusaAi_BodyCollider : public MedusaAiColliderBase, public ICharacterControllerCollide {
 public:
  void Collide(const ControllerHit& hit) override { BreaksToucher(hit); }
};

// The object's x axis lies along the tail, its z axis in the direction of a sweep.
class MedusaAi_TailCollider : public MedusaAiColliderBase, public ICharacterControllerCollide {
 public:
  Vec3 CachedVelocity() const { return _cachedVelocity; }  // over the last frame
  void Collide(const ControllerHit& hit) override;
  bool SweepsAway() const;

  void OnEnabled() override;
  void OnFrame() override;

 private:
  Vec3 _lastPosition, _cachedVelocity;
};
