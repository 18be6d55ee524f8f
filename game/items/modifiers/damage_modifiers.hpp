// Modifiers that add damage of given types to the wielder's hits, or deal it to the wielder. The first kind only works
// on weapons and jewellery, the second only on jewellery.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

class DamageRowsModifier : public ItemModifierBase {
 public:
  struct DamageSettings {
    DamageType Type;
    RangedFloat ValueOrDps;  // per second if it is dealt over time
    RangedFloat Duration;    // seconds, of a status
    void Describe(Fields& f);
  };

  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

  std::vector<DamagePair> RolledPairs(const Modifier& entry) const;  // in whole numbers
  virtual std::string_view ToneOf(DamageType type) const = 0;        // "-positive", "-negative" or "", for texts

 private:
  std::vector<DamageSettings> _addDamages;
};

class Mod_Damage : public DamageRowsModifier {
 protected:
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::string_view ToneOf(DamageType type) const override { return type.Is(DamageType::Physical) ? "" : "-positive"; }
};

class Mod_SelfDamage : public DamageRowsModifier {
 protected:
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::string_view ToneOf(DamageType) const override { return "-negative"; }
};
