#include "game/items/modifiers/workmanship_modifiers.hpp"

#include "engine/data/types.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(Mod_Sharpness);
REGISTER_TYPE(Mod_Weight);
REGISTER_TYPE(Mod_Durability);

namespace {
constexpr std::string_view SliceKey = "_sliceDamagePercentage", PierceKey = "_pierceDamagePercentage",
                           WeightKey = "_weightPercentage", DurabilityKey = "_durabilityPercentage";
constexpr float DamagePerWeight = 0.2f;

void AddDamage(ModificationList& list, DamageType type, float gain) {
  list.Add<DamageModification>(Modification::Percent(gain)).DamageType = type;
}

void SetGraded(IInventoryItem& item, const ItemModifierBase& modifier, std::string_view key, RangedFloat range,
               float factor) {
  if (const auto modifiers = item.Modifiers()) (*modifiers)[modifier.Guid()][key] = range.Lerp(Clamp01(factor));
}
}  // namespace

void Mod_Sharpness::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                                  const Curve* remap) const {
  Roll(entry, SliceKey, _sliceDamagePercentage, rnd, remap);
  Roll(entry, PierceKey, _pierceDamagePercentage, rnd, remap);
}

void Mod_Sharpness::SetupCraftingGrade(IInventoryItem& item, Factor factor) const {
  SetGraded(item, *this, SliceKey, _sliceDamagePercentage, factor());
  SetGraded(item, *this, PierceKey, _pierceDamagePercentage, factor());
}

void Mod_Sharpness::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  AddDamage(list, DamageType::Slash, RolledGain(entry, SliceKey));
  AddDamage(list, DamageType::Pierce, RolledGain(entry, PierceKey));
}

std::vector<LocString> Mod_Sharpness::GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const {
  std::vector<LocString> lines;
  AddLine(lines, "damage-type-Slash", RolledGain(entry, SliceKey), Formatting::Percent);
  AddLine(lines, "damage-type-Pierce", RolledGain(entry, PierceKey), Formatting::Percent);
  return lines;
}

void Mod_Sharpness::Describe(Fields& f) {
  BMod::Describe(f);
  f("sliceDamagePercentage", _sliceDamagePercentage);
  f("pierceDamagePercentage", _pierceDamagePercentage);
}

void Mod_Weight::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                               const Curve* remap) const {
  Roll(entry, WeightKey, _weightPercentage, rnd, remap);
}

void Mod_Weight::SetupCraftingGrade(IInventoryItem& item, Factor factor) const {
  SetGraded(item, *this, WeightKey, _weightPercentage, factor());
}

void Mod_Weight::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  const float gain = RolledGain(entry, WeightKey);
  list.Add<MassModification>(Modification::Percent(gain));
  list.Add<StaminaPriceModification>(Modification::Percent(gain));
  AddDamage(list, DamageType::Physical, gain * DamagePerWeight);
}

void Mod_Weight::Describe(Fields& f) {
  BMod::Describe(f);
  f("weightPercentage", _weightPercentage);
}

void Mod_Durability::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                                   const Curve* remap) const {
  Roll(entry, DurabilityKey, _durabilityPercentage, rnd, remap);
}

void Mod_Durability::SetupCraftingGrade(IInventoryItem& item, Factor factor) const {
  SetGraded(item, *this, DurabilityKey, _durabilityPercentage, factor());
}

void Mod_Durability::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  list.Add<DurabilityModification>(Modification::Percent(RolledGain(entry, DurabilityKey)));
}

std::vector<LocString> Mod_Durability::GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const {
  std::vector<LocString> lines;
  AddLine(lines, "Durability", RolledGain(entry, DurabilityKey), Formatting::Percent);
  return lines;
}

void Mod_Durability::Describe(Fields& f) {
  BMod::Describe(f);
  f("durabilityPercentage", _durabilityPercentage);
}
