// A blast that hurts everybody within a sphere once, and pushes every loose body there.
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
  int Damage = 0;  // without a DamageType
  float PushForce = 0;
  LayerMask Layers;
  DamageSource Damager;
  Tags CustomData;
  std::optional<Vec3> OverridePushDirection;           // by default away from the centre
  std::optional<std::span<const DamagePair>> Damages;  // if set, replaces Damage: one hit for each
};

// Calls `onDetectTarget` once for each Health within the sphere, even a dead one, with the collider that was found.
void Explode(const Blast& blast, FunctionRef<void(Collider&, Health&)> onDetectTarget = nullptr);
}  // namespace Explosion
