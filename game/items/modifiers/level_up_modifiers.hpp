// What each level adds to armour, weapons and shields.
#pragma once
#include <span>

#include "game/items/modifiers/level_up_modifier_base.hpp"

struct DamagePair;

// Adds the same gain to every armour entry of the definition.
class LevelUpArmourModifier : public LevelUpModifierBase {
 public:
  virtual int CalcAddArmour(const IInventoryItem& item, int addExpPreview) const = 0;
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  // Empty for items that the modifier doesn't change.
  virtual std::span<const DamagePair> BaseArmourOf(const IInventoryItem& item) const = 0;
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};

class Mod_LevelUp_AddArmour : public LevelUpArmourModifier {
 public:
  int CalcAddArmour(const IInventoryItem& item, int addExpPreview) const override;

 protected:
  std::span<const DamagePair> BaseArmourOf(const IInventoryItem& item) const override;
};

class Mod_LevelUp_AddArmourForShields : public LevelUpArmourModifier {
 public:
  int CalcAddArmour(const IInventoryItem& item, int addExpPreview) const override;

 protected:
  std::span<const DamagePair> BaseArmourOf(const IInventoryItem& item) const override;
};

class Mod_LevelUp_AddDamage : public LevelUpModifierBase {
 public:
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};

class Mod_LevelUp_BlockingDamageReduction : public LevelUpModifierBase {
 public:
  virtual float CalcValue(const IInventoryItem& item, int addExpPreview) const;
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};

class Mod_LevelUp_Durability : public LevelUpModifierBase {
 public:
  std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const override;

 protected:
  void CollectModificationsInternal(IInventoryItem& item, Modifier&, ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const override;
};
