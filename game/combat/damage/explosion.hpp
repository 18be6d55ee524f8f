// A blast that hurts everybody within a sphere once, and gives every loose body there one push.
#pragma once
#include <optional>
#include <span>

#include "engine/core/function_ref.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/damage/damager.hpp"

class Health;

namespace Explosion {
struct Blast {
  Vec3 Position;
  float Radius = 0;
  int Damage = 0;  // of no kind
  float PushForce = 0;
  LayerMask Layers;
  DamageSource Damager;
  Tags CustomData;
  std::optional<Vec3> OverridePushDirection;           // else away from the centre
  std::optional<std::span<const DamagePair>> Damages;  // in place of Damage, a hit for each
};

// Tells of each Health that it found, also a dead one, and through which collider.
void Explode(const Blast& blast, FunctionRef<void(Collider&, Health&)> onDetectTarget = nullptr);
}  // namespace Explosion
