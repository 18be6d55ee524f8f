// What Medusa's body does to those whom it runs into: it breaks what is fragile, and her tail sweeps the hero away.
#pragma once
#include "game/player/movement/mover_extensions.hpp"

class Fragile;

class MedusaAiColliderBase : public Component {
 public:
  void OnCollisionEnter(const Collision& collision) override;

 protected:
  static bool BreaksToucher(const ControllerHit& hit);  // whether it was fragile
};

class MedusaAi_BodyCollider : public MedusaAiColliderBase, public ICharacterControllerCollide {
 public:
  void Collide(const ControllerHit& hit) override { BreaksToucher(hit); }
};

// Its z axis lies across the tail, the way of a sweep.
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
