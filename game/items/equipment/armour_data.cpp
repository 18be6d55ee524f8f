/*
 * Works out the armour of a piece against each type of damage, and builds its tooltip. The base
 * values are merged with the item's modifications first; wear comes last, in
 * GetArmourReducedByDurability for callers that need numbers and in ReducibleStatInt for the
 * tooltip. The tooltip therefore hands over values before wear, or they would be reduced twice.
 */
#include "game/items/equipment/armour_data.hpp"

#include "engine/data/checker.hpp"
#include "game/items/modifiers/level_up_modifiers.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ArmourData);

namespace {
// A flat bonus, added to the armour's own efficiency. It is 0 while the mastery data or its
// efficiency entry is absent.
float EfficiencyFromMastery() {
  const auto defense = Facade::GetMasteryData<DefenseMasteryData>();
  return defense && defense->ArmourEfficiency ? defense->ArmourEfficiency->FlatArmourEff() : 0;
}
}  // namespace

std::vector<DamagePair> ArmourData::CalculateModifiedArmour(Ref<IInventoryItem> item) const {
  // Without an item or its modifiers nothing is collected, and the base list is returned
  // unchanged.
  if (!item || !item->Modifiers()) return _baseArmour;
  return MergeArmour(_baseArmour, CollectModifications(item));
}

std::vector<ArmourValue> ArmourData::GetArmourReducedByDurability(Ref<IInventoryItem> invItem) const {
  std::vector<ArmourValue> armour;
  for (auto& pair : CalculateModifiedArmour(invItem)) {
    const auto value = float(pair.Value);
    // With a value of 10, an item at 20% durability gives 7 and a broken one 3. Without an item
    // there is no wear, and it stays 10.
    armour.push_back({pair.Type, invItem ? ReduceValueByDurability(*invItem, value) : value});
  }
  return armour;
}

StatLines ArmourData::GetLocalizedStats(IInventoryItem& item) const {
  const std::vector<DamagePair> armour = CalculateModifiedArmour(&item);
  const float efficiency = _armourEfficiency + EfficiencyFromMastery();
  double sum = 0;
  for (auto& pair : armour) sum += pair.TotalValue();
  // The test for an empty list avoids a division by zero.
  const float average = armour.empty() ? 0 : float(sum / double(armour.size()));

  const std::string own = NumberText(_armourEfficiency, "0%");
  // Both numbers appear only if the mastery adds something: with an efficiency of 0.66 and a bonus
  // of 0.1 the line shows 66% and 76%, otherwise just 66%.
  const LocArg shown = _armourEfficiency < efficiency
                           ? LocArg(MasterText("reduced-value-positive", own, NumberText(efficiency, "0%")))
                           : LocArg(own);
  // The main number is the average over the listed types times the efficiency: armour of 10 and 20
  // with an efficiency of 0.66 gives 15 * 0.66 = 9.9, shown as 10.
  StatLines lines{ReducibleStatInt("stat-main", "Base Armour", RoundToInt(average * efficiency), item),
                  Stat("Armour Efficiency", shown)};
  for (auto& pair : armour)
    lines.push_back(
        ReducibleStatInt("n-stat", fmt::format("armour-type-{}", pair.Type.Guid()), pair.TotalValue(), item));
  Append(lines, GetModifiersStats(item));
  Append(lines, DurabilityTooltip(item));
  return lines;
}

void ArmourData::AddOrUpdateLevelUpModifiers(IInventoryItem& item) const {
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_Durability>(item);
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_AddArmour>(item);
}

void ArmourData::Describe(Fields& f) {
  EquipmentData::Describe(f);
  f("baseArmour", _baseArmour);
  f("armourEfficiency", _armourEfficiency);
  f("keepHeadHair", _keepHeadHair);
  f("additionalStepSoundRef", _additionalStepSoundRef);
  f("additionalRollSoundRef", _additionalRollSoundRef);
  f("additionalAttackSoundRef", _additionalAttackSoundRef);
}

void ArmourData::Validate(Checker& check) const {
  EquipmentData::Validate(check);
  // The second condition rejects the general Armour category itself, so that a definition has to
  // name a more specific one.
  check.Expect(ItemCategory().Is(ItemCategory::Armour) && ItemCategory() != ItemCategory::Armour,
               "has an itemCategory that is not Helmet, Body, Gloves or Boots");
  check.Expect(!_baseArmour.empty(), "has no baseArmour");
  for (auto& pair : _baseArmour) check.Expect(pair.Type != DamageType::None, "has baseArmour without a type");
}
