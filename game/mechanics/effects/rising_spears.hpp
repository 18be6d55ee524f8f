// Spears that rise out of the ground, and a moment later strike the enemies there, shield or no shield.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

namespace RisingSpears {
constexpr float RiseSeconds = 0.35f;

struct Thrust {
  SceneObject& Owner;
  std::vector<DamagePair> Damages;
  double Lifetime;
};
// The MeleeAttacker of `look` defines how far they reach.
Ref<MeleeAttacker> Raise(const Template& look, Vec3 place, const Thrust& thrust);
void Strike(MeleeAttacker& spears, MeleeAttacker::HitSet* alreadyHit = nullptr);
}  // namespace RisingSpears
