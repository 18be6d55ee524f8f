// What makes a flask heal more, or faster.
#pragma once
#include <array>

#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"

// Rolls a plain amount and a percentage for each of: the heal at once, the heal over time, and its duration.
class Mod_PotionBase : public ItemModifierBase {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier& thisModifier, RandomStream* rnd,
                                     const Curve* rndRemap) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier& thisModifier,
                                    ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const override;

 private:
  std::array<RangedFloat, 6> _ranges;
};

class Mod_LevelUp_HealthPotion : public LevelUpModifierBase {
 public:
  // What the item's level adds.
  virtual int CalculateInstantHealAmount(const IInventoryItem& item, int addExpPreview) const;
  virtual int CalculateHealPerDuration(const IInventoryItem& item, int addExpPreview) const;
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};
