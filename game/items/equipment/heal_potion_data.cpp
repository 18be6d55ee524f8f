/*
 * Computes what one sip heals and lists it for the tooltip. Each base number goes through
 * CalculateStat with its own type of modification, which folds in what was collected from the item
 * and rounds the result to hundredths.
 */
#include "game/items/equipment/heal_potion_data.hpp"

#include "game/items/modifiers/potion_modifiers.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(HealPotionData);

// A null item has no sip, while an item without a Capacity counts as having one. Otherwise the
// fill decides: it must exceed FloatNoise, so a tiny remainder of float arithmetic is not taken
// for a sip.
bool HealPotionData::HasSip(Ref<IInventoryItem> item) const {
  return item && (!item->Capacity() || HasSip(item->Capacity()->Value()));
}

float HealPotionData::CalculateInstantHealAmount(Ref<IInventoryItem> item) const {
  return CalculateStat<PotionInstantRegenModification>(item, float(_healAmount));
}

float HealPotionData::CalculateHealPerDuration(Ref<IInventoryItem> item) const {
  return CalculateStat<PotionRegenPerDurationModification>(item, float(_healPerDuration));
}

float HealPotionData::CalculateHealDuration(Ref<IInventoryItem> item) const {
  return CalculateStat<PotionRegenDurationModification>(item, _healDuration);
}

StatLines HealPotionData::GetLocalizedStats(IInventoryItem& item) const {
  const float fill = item.Capacity() ? item.Capacity()->Value() : 1;  // a merchant sells them full
  // The fill is a share, so it is scaled to sips first: 0.5 of a capacity of 4 reads 2/4.
  const std::string sips = fmt::format("{}/{}", NumberText(fill * float(_capacity), "0"), _capacity);
  StatLines lines{MasterText("stat-main", MasterText("Capacity"), sips),
                  MasterText("stat-n-m-instantly", NumberText(CalculateInstantHealAmount(&item), "0"))};

  const float overTime = CalculateHealPerDuration(&item), duration = CalculateHealDuration(&item);
  // Tests the modified values, not the base ones, and drops the line if either leaves nothing to
  // heal over time.
  if (overTime > 0 && duration > 0)
    lines.push_back(MasterText("stat-n-m-over-sec", NumberText(overTime, "0"), duration));
  Append(lines, GetModifiersStats(item));
  lines.push_back(LocalizedStatEntryElements::SpaceDelimiter);
  lines.push_back(MasterText("item-desc-tooltip", MasterText("RefillBottleDesc")));
  return lines;
}

void HealPotionData::AddOrUpdateLevelUpModifiers(IInventoryItem& item) const {
  LevelUpModifierBase::AttachFirst<Mod_LevelUp_HealthPotion>(item);
}

int HealPotionData::SellPriceBonus() const {
  constexpr int PerStar = 500;
  // Three stars add 1500; without a rarity the stars don't count.
  return Rarity() ? PerStar * Stars() : 0;
}

void HealPotionData::Describe(Fields& f) {
  EquipmentData::Describe(f);
  f("capacity", _capacity);
  f("healAmount", _healAmount);
  f("healPerDuration", _healPerDuration);
  f("healDuration", _healDuration);
}
