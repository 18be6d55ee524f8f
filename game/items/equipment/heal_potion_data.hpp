// The definition of the hero's flask. How full one is, from 0 to 1, is its item's Capacity.
#pragma once
#include "game/items/equipment/equipment_data.hpp"

class HealPotionData : public EquipmentData {
 public:
  static constexpr float FloatNoise = 0.0001f;

  int Capacity() const { return _capacity; }  // in sips
  float SipShare() const { return _capacity < 1 ? 1 : 1 / float(_capacity); }
  bool HasSip(float fill) const { return _capacity > 0 && fill > FloatNoise; }
  bool HasSip(Ref<IInventoryItem> item) const;
  bool IsFull(float fill) const { return _capacity > 0 && fill >= 1 - FloatNoise; }

  // Of one sip: hit points at once, total hit points over the duration, and the duration in seconds.
  int BaseInstantHealAmount() const { return _healAmount; }
  int BaseHealPerDuration() const { return _healPerDuration; }
  float BaseHealDuration() const { return _healDuration; }
  float CalculateInstantHealAmount(Ref<IInventoryItem> item) const;
  float CalculateHealPerDuration(Ref<IInventoryItem> item) const;
  float CalculateHealDuration(Ref<IInventoryItem> item) const;
  template <class T> float CalculateStat(Ref<IInventoryItem> item, float baseStat) const {
    return RoundToHundredths(CollectModifications(item).Fold<T>(baseStat));
  }

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  void AddOrUpdateLevelUpModifiers(IInventoryItem& item) const override;
  int SellPriceBonus() const override;  // for its stars
  void Describe(Fields& f) override;

 private:
  int _capacity = 3, _healAmount = 5, _healPerDuration = 10;
  float _healDuration = 4;
};
