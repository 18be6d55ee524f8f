// What makes a flask heal more, or faster.
#pragma once
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/items/modifiers/rolled_stats.hpp"

// Rolls a plain amount and a percentage for each of: the heal at once, the heal over time, and its duration.
struct Mod_PotionBase : RolledStats<6> {
  Mod_PotionBase();
};

class Mod_LevelUp_HealthPotion : public LevelUpModifierBase {
 public:
  // These two return the hit points that the item's level adds to each sip.
  virtual int CalculateInstantHealAmount(const IInventoryItem& item, int addExpPreview) const;
  virtual int CalculateHealPerDuration(const IInventoryItem& item, int addExpPreview) const;
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};
