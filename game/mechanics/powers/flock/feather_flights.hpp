// Feathers in flight to an enemy. They home in on the bone in which they will stick.
#pragma once
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/powers/flock/stick_bones.hpp"
#include "game/mechanics/powers/flock/the_flock.hpp"

struct FeatherFlight {
  Ref<AI> Target;
  // The target is the struck enemy itself: the feather already counts as stuck in it, and its damage is dealt.
  bool IsCounted = false;
  KeptWeaponHit Hit;  // dealt on landing, unless IsCounted
  Vec3 From;

  // Launch sets the fields below.
  Ref<SceneObject> Feather;  // null if the power has no FeatherTemplate
  Ref<Transform> Bone;
  Vec3 Local, At;  // where it will stick, in the bone's space and in world space
  double Since = 0;
  float Duration = 0, Arc = 0;
};

class FeatherFlights {
 public:
  FeatherFlights(const UM_FlockFeathers_TheFlock& power, EffectPool& pool) : _power(&power), _pool(pool) {}

  void Launch(FeatherFlight flight, Vec3 hero);
  int FlyingTo(Ref<AI> enemy) const;
  void Move(FunctionRef<void(const FeatherFlight&)> land);  // in every frame; calls `land` for each one that arrives

  // Returns `aim`, projected onto the vertical plane through `middle` that faces the thrower, and then moved `depth`
  // metres towards him.
  static Vec3 StickPointOf(Vec3 middle, Vec3 aim, Vec3 toThrower, float depth);

 private:
  static Vec3 RandomAim(const Bounds& body);
  static void Fly(const FeatherFlight& flight, float share);

  Ref<const UM_FlockFeathers_TheFlock> _power;
  EffectPool& _pool;
  StickBones _bones;
  std::vector<FeatherFlight> _flights;
};
