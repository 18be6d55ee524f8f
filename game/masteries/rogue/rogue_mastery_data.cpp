/*
 * Ties the keys in the data to the nodes of the tree, and decides which weapons and hits count as
 * those of a short blade.
 */
#include "game/masteries/rogue/rogue_mastery_data.hpp"

#include "game/combat/weapons/weapon_data.hpp"

REGISTER_TYPE(RogueMasteryData);

bool RogueMasteryData::IsShortBlade(const WeaponData* weapon) {
  // Callers may pass a weapon's data without checking it for null.
  if (!weapon) return false;
  const ItemCategory category = weapon->ItemCategory();
  return category.Is(ItemCategory::ShortSword) || category.Is(ItemCategory::Dagger);
}

// The weapon alone isn't enough: a dagger's hit of another damage type doesn't count.
bool RogueMasteryData::IsShortBladeHit(const WeaponData* weapon, DamageType type) {
  return IsShortBlade(weapon) && (type.Is(DamageType::Slash) || type.Is(DamageType::Pierce));
}

void RogueMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  // IsActive() and the summed bonuses look only at these roots, not at the nodes below.
  f("mastery", Mastery);
  f("backstab", Backstab);
  f("shadowStep", ShadowStep);
  f("betweenThePlates", BetweenThePlates);
  f("knifeThrow", KnifeThrow);
  f("fistfulOfSand", FistfulOfSand);
  f("bleed", Bleed);
  f("hamstring", Hamstring);
  f("coupDeGrace", CoupDeGrace);
  f("perfectDodge", PerfectDodge);
  f("answerFromTheShadow", AnswerFromTheShadow);
  f("crouch", Crouch);
  f("hidingSpot", HidingSpot);
  f("silentKill", SilentKill);
}
