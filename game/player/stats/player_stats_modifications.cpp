// How gear, sets, the dungeon run and mechanics change the hero's numbers.
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/player/stats/player_stats.hpp"

namespace Record = HeroStatSourcesRecording;

// Every share is taken from the same base, so percentages add up and do not compound: 100 with two
// bonuses of 10% becomes 120, not 121. The limits apply once, after all sources, so a value may
// pass them on the way.
float PlayerStats::Modified(float value, const ModifyOptions& options, Sources sources, Match matches) const {
  const float base = options.Base.value_or(value);
  auto share = [&](const IModification& one) { return one.Modification.Modify(0, base); };
  auto term = [&](const IModification& one) { return Record::ModificationTerm(sources, one.Modification, base); };

  for (const IEquipmentSlot* slot : _player->Equipment().Slots()) {
    if (!slot->Data()) continue;
    // The list needs a name because the loop refers to its elements; before C++23 a temporary
    // behind Of() would be gone by the first pass.
    const ModificationList ofItem = slot->Data()->CollectModifications(slot->Item());
    for (const IModification& one : ofItem.Of())
      if (matches(one)) value += Record::Equipment(sources, *slot, share(one), term(one));
  }

  ModificationList ofSets;
  std::vector<Ref<EquipmentSetData>> sets;  // the set of each modification, needed only for explanations
  _player->EquipmentSets().CollectModifications(ofSets, sources ? &sets : nullptr);
  for (size_t i = 0; const IModification& one : ofSets.Of()) {
    // Counts the modifications that do not match too, or the index would drift away from the
    // entries in `sets`.
    const size_t number = i++;
    if (!matches(one)) continue;
    // Without an explanation `sets` stays empty and must not be indexed.
    value += sources ? Record::SetBonus(sources, *sets[number], share(one), term(one)) : share(one);
  }

  for (const auto& [one, name] : _runModifications)
    if (matches(*one)) value += Record::Effect(sources, name, share(*one), term(*one));
  return Record::Clamp(sources, value, options.Min, options.Max);
}

// Looks at gear and sets only; the modifications of the run are not considered.
bool PlayerStats::HasMatching(Match matches) const {
  auto hasOne = [&](const ModificationList& list) { return std::ranges::any_of(list.Of(), matches); };
  for (const IEquipmentSlot* slot : _player->Equipment().Slots())
    if (slot->Data() && hasOne(slot->Data()->CollectModifications(slot->Item()))) return true;
  ModificationList ofSets;
  _player->EquipmentSets().CollectModifications(ofSets);
  return hasOne(ofSets);
}

// Looks for the owner of the mechanic to name in the explanation: first a slot, then a set, and a
// base line if neither is found. The search stops at the first slot that fits, so a mechanic gets
// one line even if two pieces carry it.
float PlayerStats::MechanicSource(const UniqueMechanic& mechanic, Sources sources, float value,
                                  const std::optional<HeroStatTerm>& term, HeroStatSourceOp op,
                                  const LocString& detail) const {
  if (!sources) return value;
  for (const IEquipmentSlot* slot : _player->Equipment().Slots())
    if (MechanicScaler::AppliesTo(mechanic, slot->Data().Get()))
      return Record::Equipment(sources, *slot, value, term, op, detail);
  if (const auto set = _player->UniqueMechanics().SetOf(mechanic))
    return Record::SetBonus(sources, *set, value, term, op, detail);
  return Record::Base(sources, value, term, op, {}, detail);
}

// Records the difference, not the result: 50 scaled by 0.8 is explained as -10 and returned as 40.
float PlayerStats::ApplyScale(const UniqueMechanic& mechanic, float value, float scale, Sources sources) const {
  MechanicSource(mechanic, sources, value * scale - value, HeroStatTerm::Multiplier(value, scale));
  return value * scale;
}

// Scales compound, unlike the percentages in Modified: 100 with 0.8 and 0.5 becomes 40. Each line
// in the explanation starts from the value that the previous scale left.
float PlayerStats::ApplyScaler(const MechanicScaler& scaler, float value, Sources sources) const {
  for (const auto& [mechanic, scale] : scaler.Scales()) value = ApplyScale(*mechanic, value, scale, sources);
  return value;
}

float PlayerStats::ApplyWeaponScaler(const MechanicScaler& scaler, float value, const WeaponData* weapon,
                                     Sources sources) const {
  for (const auto& [mechanic, scale] : scaler.Scales())
    if (MechanicScaler::AppliesTo(*mechanic, weapon)) value = ApplyScale(*mechanic, value, scale, sources);
  return value;
}

// An explanation has no target, and shows the bonuses against all targets that still exist.
float PlayerStats::ApplyTargetScaler(float value, const Blow& blow, Sources sources) const {
  for (const auto& [mechanic, entry] : TargetDamageDealtScaler.Scales()) {
    // Without a target and without an explanation no entry passes, so the value comes back
    // unchanged.
    const bool meetsTarget = blow.Target ? entry.Target.Get() == blow.Target : sources && entry.Target;
    if (meetsTarget && (!entry.OwnWeaponOnly || MechanicScaler::AppliesTo(*mechanic, blow.Weapon)))
      value = ApplyScale(*mechanic, value, entry.Scale, sources);
  }
  return value;
}
