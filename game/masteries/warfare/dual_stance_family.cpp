/*
 * Sorts weapons into families and tells whether both hands hold the same one, so a mace and an axe
 * match, but a sword and a shield don't.
 */
#include "game/masteries/warfare/dual_stance_family.hpp"

#include "game/player/equipment/player_hands.hpp"

DualStanceFamily DualStanceFamilyOf(const WeaponData* weapon) {
  if (!weapon || weapon->IsThoHandedOnly()) return DualStanceFamily::None;
  if (weapon->IsSword()) return DualStanceFamily::Blades;
  if (weapon->IsMace() || weapon->IsAxe()) return DualStanceFamily::Blunt;
  if (weapon->IsSpear()) return DualStanceFamily::Spears;
  return weapon->IsShield() ? DualStanceFamily::Shields : DualStanceFamily::None;
}

bool IsDualStancePair(const PlayerHands& hands) {
  // The test against None keeps two empty hands from counting as a match.
  const DualStanceFamily family = DualStanceFamilyOf(hands.Right.Get());
  return hands.IsDual && family != DualStanceFamily::None && family == DualStanceFamilyOf(hands.Left.Get());
}
