// The definition of a ring. One with a list of others stands for a random ring.
#pragma once
#include "game/items/equipment/equipment_data.hpp"

class RingData : public EquipmentData {
 public:
  std::span<const Ptr<RingData>> RandomDrop() const { return _randomDrop; }
  Ptr<RingData> PickRandom(RandomStream* rnd = nullptr);  // one of the list or this one, each as likely
  bool LeadsToPlainRing() const;                          // picking again and again ends at one without a list

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  int SellPriceBonus() const override;  // for its metal

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ptr<RingData>> _randomDrop;
};
