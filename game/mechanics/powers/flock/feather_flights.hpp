// Feathers on their short way to an enemy. They home on the bone in which they are going to stick.
#pragma once
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/powers/flock/stick_bones.hpp"
#include "game/mechanics/powers/flock/the_flock.hpp"

struct FeatherFlight {
  Ref<AI> Target;
  bool IsCounted = false;  // since its throw: it comes out of the target's own wound, and only shows that
  KeptWeaponHit Hit;       // what it deals on landing
  Vec3 From;

  // These follow from the others.
  Ref<SceneObject> Feather;  // none if feathers have no looks
  Ref<Transform> Bone;
  Vec3 Local, At;  // where it will stick: on the bone, and in the world
  double Since = 0;
  float Duration = 0, Arc = 0;
};

class FeatherFlights {
 public:
  FeatherFlights(const UM_FlockFeathers_TheFlock& power, EffectPool& pool) : _power(&power), _pool(pool) {}

  void Launch(FeatherFlight flight, Vec3 hero);
  int FlyingTo(Ref<AI> enemy) const;
  void Move(FunctionRef<void(const FeatherFlight&)> land);  // in every frame

  // The aim, on the upright plane through the body's middle that faces the thrower, and so much nearer to him.
  static Vec3 StickPointOf(Vec3 middle, Vec3 aim, Vec3 toThrower, float depth);

 private:
  static Vec3 RandomAim(const Bounds& body);
  static void Fly(const FeatherFlight& flight, float share);

  Ref<const UM_FlockFeathers_TheFlock> _power;
  EffectPool& _pool;
  StickBones _bones;
  std::vector<FeatherFlight> _flights;
};
