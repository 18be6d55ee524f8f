/*
 * Clones the spears with the owner and damages of a thrust, and lets them hit on demand. Raise()
 * doesn't call Strike(): the caller does, after the rise and before `Lifetime` has destroyed the
 * object.
 */
#include "game/mechanics/effects/rising_spears.hpp"

#include "engine/scene/clone.hpp"
#include "engine/scene/layers.hpp"
#include "game/combat/weapons/weapon_tags.hpp"

Ref<MeleeAttacker> RisingSpears::Raise(const Template& look, Vec3 place, const Thrust& thrust) {
  MeleeAttacker& spears = Clone(*look.Get<MeleeAttacker>(), Place::At(place), [&](MeleeAttacker& made) {
    made.SetOwner(&thrust.Owner);
    made.Damages = thrust.Damages;
  });
  spears.Object().Destroy(thrust.Lifetime);
  return &spears;
}

void RisingSpears::Strike(MeleeAttacker& spears, MeleeAttacker::HitSet* alreadyHit) {
  spears.HitColliders({.TargetLayers = Layers::Mask({"destructible", "enemy-controller"}),
                       .CustomData = PierceShieldTag{.PiercePercentage = 1},
                       .Set = alreadyHit});
}
