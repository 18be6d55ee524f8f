// The definition of a helmet, a cuirass, gloves or boots.
#pragma once
#include <span>
#include <vector>

#include "game/items/equipment/durability_settings.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/modifiers/damage_modifications.hpp"

// The armour against one type of damage, after wear.
struct ArmourValue {
  DamageType Type;
  float Armour = 0;
};

// Adds armour by damage type to the general definition of equipment, and also serves code that
// knows only IDurabilitySettings. The virtual functions extend those of EquipmentData.
class ArmourData : public EquipmentData, public IDurabilitySettings {
 public:
  std::span<const DamagePair> BaseArmour() const { return _baseArmour; }
  float ArmourEfficiency() const { return _armourEfficiency; }  // the share of a hit that it can absorb, before bonuses
  bool KeepHeadHair() const { return _keepHeadHair; }
  const AssetRef<AudioEffect>& AdditionalStepSound() const { return _additionalStepSoundRef; }
  const AssetRef<AudioEffect>& AdditionalRollSound() const { return _additionalRollSoundRef; }
  const AssetRef<AudioEffect>& AdditionalAttackSound() const { return _additionalAttackSoundRef; }

  // Leaves wear out of account. Null gives the base armour.
  std::vector<DamagePair> CalculateModifiedArmour(Ref<IInventoryItem> item) const;
  // Takes the modified armour and lowers each value by the item's wear; with null nothing is
  // lowered.
  std::vector<ArmourValue> GetArmourReducedByDurability(Ref<IInventoryItem> invItem) const;

  // EquipmentData's functions of these names are not virtual and do not implement the interface,
  // so these two forward to them. Without the qualified name each would call itself without end.
  int BaseDurability() const final { return EquipmentData::BaseDurability(); }
  int CalculateDurability(Ref<IInventoryItem> item) const final { return EquipmentData::CalculateDurability(item); }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  void AddOrUpdateLevelUpModifiers(IInventoryItem& item) const override;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  // A new definition starts with one entry, as Validate does not accept an empty list.
  std::vector<DamagePair> _baseArmour{{DamageType::Slash, 10, 0}};
  // A share, not points: 0.66 is shown as 66%.
  float _armourEfficiency = 0.66f;
  AssetRef<AudioEffect> _additionalStepSoundRef, _additionalRollSoundRef, _additionalAttackSoundRef;
  bool _keepHeadHair = false;
};
