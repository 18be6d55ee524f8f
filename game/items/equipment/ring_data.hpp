// The definition of a ring. A ring with a list of others stands for a random one.
#pragma once
#include "game/items/equipment/equipment_data.hpp"

class RingData : public EquipmentData {
 public:
  std::span<const Ptr<RingData>> RandomDrop() const { return _randomDrop; }
  Ptr<RingData> PickRandom(RandomStream* rnd = nullptr);  // a ring of the list or this one, all equally likely
  bool LeadsToPlainRing() const;                          // whether repeated picks can reach a ring without a list

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  int SellPriceBonus() const override;  // for its metal

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ptr<RingData>> _randomDrop;
};
