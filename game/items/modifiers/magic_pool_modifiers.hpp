// Modifiers of mana and of the energy shield. Their percentages are shares that are added: 0 changes nothing.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

class Mod_Mana : public ItemModifierBase {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  RangedFloat _addMana, _manaPercentage, _regenPerSec, _regenPerSecPercentage;
};

// One roll gives values to only some of its three stats.
class Mod_EnergyShield : public UMod {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  int _maxModsCount = 3;  // from one to so many
  RangedFloat _addShieldFlat, _addShieldPercent, _addRegentPerSecond;
};
