/*
 * Chooses the leap for the weapons in hand, loads the node's numbers and describes its reach. For
 * a pair, the right weapon's own leap comes before that of the family.
 */
#include "game/masteries/warfare/leap_strike_node.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/masteries/warfare/dual_stance_tables.hpp"

REGISTER_TYPE(WarfareMastery_LeapStrike);

const LeapMove& WarfareMastery_LeapStrike::LeapOf(DualStanceFamily family, bool isPair) const {
  // Blades is also the fallback, so None, the family of an empty hand or a two-handed weapon, gets
  // its leap.
  const FamilyLeaps& leaps = family == DualStanceFamily::Blunt     ? Blunt
                             : family == DualStanceFamily::Spears  ? Spears
                             : family == DualStanceFamily::Shields ? Shields
                                                                   : Blades;
  return isPair ? leaps.Pair : leaps.OneWeapon;
}

const LeapMove& WarfareMastery_LeapStrike::LeapOf(DualStanceFamily family, bool isPair, const WeaponData* right) const {
  // Without a pair, the weapon's own leap is not even looked up, because DualStanceMoves are meant
  // for pairs.
  const Ref<DualStanceMoves> own = isPair && right ? right->DualStanceMoves() : nullptr;
  return own && own->HasLeap() ? own->Leap() : LeapOf(family, isPair);
}

void WarfareMastery_LeapStrike::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Warfare-LeapStrike-Range-Detail", AtLevel(_reach, level)));
}

void WarfareMastery_LeapStrike::FamilyLeaps::Describe(Fields& f) {
  f("pair", Pair);
  f("oneWeapon", OneWeapon);
}

void WarfareMastery_LeapStrike::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("reach", _reach);
  f("targetFrontDot", TargetFrontDot);
  f("landingGap", LandingGap);
  f("pathStep", PathStep);
  f("maxDrop", MaxDrop);
  f("edgeMargin", EdgeMargin);
  f("impactRadius", ImpactRadius);
  f("tags", Tags);
  f("cameraShake", CameraShake);
  // The four families are required, since LeapOf returns one of their leaps without checking that
  // its State is set.
  f("blades", Blades, Fill::Required);
  f("blunt", Blunt, Fill::Required);
  f("spears", Spears, Fill::Required);
  f("shields", Shields, Fill::Required);
}
