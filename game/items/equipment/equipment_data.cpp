/*
 * Derives the figures of an item from its definition and its modifiers. CollectModifications
 * gathers changes of many kinds in one list, and mass and durability each fold their own kind over
 * a base field. Wear is a separate step: it lowers a finished value by a fixed share once
 * durability falls to a threshold, and does not touch mass or maximum durability.
 */
#include "game/items/equipment/equipment_data.hpp"

#include <cmath>

#include "engine/data/checker.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"

REGISTER_TYPE(EquipmentData);

const AssetRef<Template>& EquipmentData::PrefabForTag(std::string_view tag) const {
  const auto variant = std::ranges::find(_prefabPerTags, tag, &PrefabPerTag::Tag);
  // The first entry with the tag decides. If its prefab is not set, the general one is used, just
  // as for an unknown tag.
  return variant != _prefabPerTags.end() && variant->Prefab.IsSet() ? variant->Prefab : Prefab();
}

ModificationList EquipmentData::CollectModifications(Ref<IInventoryItem> item) const {
  ModificationList modifications;
  // The item is passed on even if it is null, so a mechanic has to cope with that.
  for (auto& mechanic : _uniqueMechanics) mechanic->CollectModifications(item, modifications);
  if (item)
    item->ForEachModifier([&](ItemModifierBase& modifier) { modifier.CollectModifications(*item, modifications); });
  return modifications;
}

// For example 0.125 becomes 12.5, then 12, and gives 0.12, while 0.375 gives 0.38.
float EquipmentData::RoundToHundredths(float value) { return float(std::nearbyint(double(value) * 100) / 100); }

float EquipmentData::CalculateMass(Ref<IInventoryItem> item) const {
  return RoundToHundredths(CollectModifications(item).Fold<MassModification>(_mass));
}

int EquipmentData::CalculateDurability(Ref<IInventoryItem> item) const {
  // Fractions of a point are dropped: 110.9 becomes 110.
  return FloorToInt(CollectModifications(item).Fold<DurabilityModification>(float(_maxDurability)));
}

bool EquipmentData::IsStatsReducedByDurability(const IInventoryItem& item) {
  const auto durability = item.Durability();
  // An item without durability never counts as worn. ReduceValueByDurability relies on this when
  // it reads the durability without another test.
  return durability && durability->Value() <= DamagedDurability;
}

float EquipmentData::ReduceValueByDurability(const IInventoryItem& item, float damage) {
  constexpr float DamagedShare = 0.7f, BrokenShare = 0.3f;
  if (!IsStatsReducedByDurability(item)) return damage;
  // A value of 50 stays 50 at a durability of 0.31, falls to 35 at 0.3 and to 15 at 0.001 or
  // below. There are no steps in between.
  return damage * (item.Durability()->Value() <= BrokenDurability ? BrokenShare : DamagedShare);
}

std::vector<LevelUpModifierStat> EquipmentData::GetLevelUpModifiersStats(IInventoryItem& item,
                                                                         int previewAddExp) const {
  std::vector<LevelUpModifierStat> rows;
  item.ForEachModifier([&](ItemModifierBase& modifier) {
    // Modifiers that do not grow with levels add no rows.
    if (auto* byLevel = As<ILevelUpModifier>(&modifier))
      for (auto& row : byLevel->GetLevelUpModifierStats(item, previewAddExp)) rows.push_back(std::move(row));
  });
  return rows;
}

void EquipmentData::Describe(Fields& f) {
  ItemData::Describe(f);
  f("prefabPerTags", _prefabPerTags);
  f("inactiveSlotIndex", _inactiveSlotIndex);
  f("mass", _mass);
  f("maxDurability", _maxDurability);
  f("uniqueMechanics", _uniqueMechanics);
  f("repairResources", _repairResources);
  f("repairPrice", _repairPrice);
  f("repairSpendingPerDurability", _repairSpendingPerDurability);
  f("additionalDismantleRewards", _additionalDismantleRewards);
}

void EquipmentData::Validate(Checker& check) const {
  ItemData::Validate(check);
  check.Expect(_mass >= 0, "has a mass below 0");
  // CollectModifications and the tooltip call each mechanic without a test for null.
  for (auto& mechanic : _uniqueMechanics) check.Expect(bool(mechanic), "has an empty one of uniqueMechanics");
}
