// A projectile of poison: it poisons whom it hits, and the drops of its burst leave patches that hurt.
#pragma once
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"

class AI;
class Projectile;

struct Venom {
  ElementalDamages::Components OnHit, InPatches;
  bool CreditsOwner = false;  // whether a hit's statuses count as the owner's
};

// Makes the projectile a poisonous shot of the owner's side. Call this before it is launched.
void Envenom(Projectile& projectile, AI& owner, const Venom& venom);
