/*
 * Filters the damage event down to the hero's direct melee hits on non-human enemies, and hands on
 * the enemy, weapon and damage type.
 */
#include "game/masteries/moves/wounds/blade_hit.hpp"

#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"

// Called for every hit in the game, so the cheap checks come first.
std::optional<BladeHit> BladeHit::Of(const DamageTakenEventArgs& taken, const SceneObject& hero) {
  if (taken.Damage <= 0 || taken.Owner.Get() != &hero || !taken.ValidationArgs) return std::nullopt;
  const Tags& data = taken.CustomData();
  const auto* type = data.Get<DamageType>();
  if (data.Has<TickDamageType>() || !type) return std::nullopt;

  const auto weapon = taken.Damager ? taken.Damager->Find<MeleeWeapon>() : nullptr;
  // The sender is searched only if a weapon was found, so a missing weapon also leaves `enemy`
  // null.
  const auto enemy = weapon && taken.Sender ? taken.Sender->FindAbove<AI>() : nullptr;
  if (!enemy || enemy->Faction() == Faction::Humans) return std::nullopt;
  return BladeHit{enemy, weapon, *type};
}
