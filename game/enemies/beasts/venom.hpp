// A projectile of poison: it poisons whom it hits, and the drops of its trail and of its burst leave patches that hurt.
#pragma once
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"

class AI;
class Projectile;

struct Venom {
  ElementalDamages::Components OnHit, InPatches;
  bool CreditsOwner = false;  // with the statuses of a hit
};

// Makes it a shot of the owner's side. Call it before the projectile is launched.
void Envenom(Projectile& projectile, AI& owner, const Venom& venom);
