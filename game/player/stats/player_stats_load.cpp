// How heavy the hero's gear is, and what that does to him.
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/player/stats/root_shares.hpp"

namespace Record = HeroStatSourcesRecording;

// Sums in double and narrows to float once at the end, so rounding does not build up from slot to
// slot. Slots without data add nothing.
float PlayerStats::TotalMassFormula(Sources sources) const {
  double mass = 0;
  for (const IEquipmentSlot* slot : _player->Equipment().Slots())
    if (slot->Data()) mass += Record::Equipment(sources, *slot, slot->Data()->CalculateMass(slot->Item()));
  return float(mass);
}

// Strength at AttributeStart gives the range's minimum, and MaxStatValue points above it give the
// maximum. Halfway there, a range of 20 to 60 gives 40. The cast keeps the fraction in the
// division.
float PlayerStats::StrengthCarryLimit(RangedFloat range, int strength) {
  return range.Lerp(float(strength - AttributeStart) / MaxStatValue);
}

// With the ring the limit is the bare minimum of the range, and strength, modifications and
// masteries are all skipped.
float PlayerStats::CarryLimitFormula(RangedFloat range, int strength, Sources sources) const {
  if (const auto ring = _player->UniqueMechanics().TryGet<UM_Singularity>())
    return MechanicSource(*ring, sources, range.MinValue, {}, HeroStatSourceOp::Set);

  float limit = StrengthCarryLimit(range, strength);
  // Used only for the explanation; the limit itself comes from StrengthCarryLimit.
  const float points = std::clamp<float>(float(strength), AttributeStart, AttributeStart + MaxStatValue);
  Record::Base(sources, range.MinValue);
  Record::Attribute(
      sources, HeroAttribute::Strength, limit - range.MinValue,
      HeroStatTerm::PerPoint(points, range.RangeLength() / MaxStatValue, HeroStatTerm::Number, AttributeStart));
  limit = CalculateModified<CarryLimitModification>(limit, {}, sources);

  // The masteries raise the limit instead of lowering the mass, hence the minus signs: an
  // influence of -0.1 at a mass of 50 adds 5.
  auto termOf = [this](float influence) { return HeroStatTerm::PercentOf(-influence, _totalMass); };
  return limit +
         RootShares<DefenseMasteryData>(&DefenseMastery::ReduceEquipmentWeightInfluence, -_totalMass, termOf, sources);
}

int PlayerStats::EquipLoadOf(bool preview, Sources sources) const {
  Record::Stat(sources, HeroStat::CarryWeight, _totalMass, {}, HeroStatSourceOp::Info);
  if (preview) return WeightTier(_totalMass, CaryWeightMiddlePreview(), CaryWeightHeavyPreview());
  Record::Stat(sources, HeroStat::CarryLimitMiddle, CaryWeightMiddle(), {}, HeroStatSourceOp::Info);
  Record::Stat(sources, HeroStat::CarryLimitHeavy, CaryWeightHeavy(), {}, HeroStatSourceOp::Info);
  return EquipLoadTier();
}

int PlayerStats::GearMassOf(Sources sources) const {
  constexpr auto Info = HeroStatSourceOp::Info;
  Record::Stat(sources, HeroStat::CarryWeight, _totalMass, {}, Info);
  // These are the minimums of the ranges, without the strength that CarryLimitFormula adds.
  Record::Base(sources, CaryWeightMiddleRange.MinValue, {}, Info, LocString("Master", "hero-stats-mass-middle"));
  Record::Base(sources, CaryWeightHeavyRange.MinValue, {}, Info, LocString("Master", "hero-stats-mass-heavy"));
  return GearMassTier();
}

// Modifications are percentages of the speed penalty, and never make the hero faster than he is in light gear.
float PlayerStats::MovementSpeedFormula(Sources sources) const {
  const float speed = GetMassBased(_lightMassMovementSpeed, _middleMassMovementSpeed, _heavyMassMovementSpeed);
  Record::Stat(sources, HeroStat::GearMass, speed);
  // The base is the speed lost to mass, so in light gear percentages add nothing. With light 5 and
  // heavy 4, 50% gives 4.5, and 150% stops at 5.
  return CalculateModified<MassSpeedPenaltyReductionModification>(
      speed, {.Base = _lightMassMovementSpeed - speed, .Max = _lightMassMovementSpeed}, sources);
}

// Without the minimum, reductions of more than 100% in total would turn the scale negative.
float PlayerStats::RollDistanceScale(Sources sources) const {
  return CalculateModified<RollDistanceModification>(Record::Base(sources, 1.f), {.Min = 0}, sources);
}
