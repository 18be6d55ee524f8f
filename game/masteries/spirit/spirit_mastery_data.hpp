// The tree of intelligence, the energy shield and summons.
#pragma once
#include "game/masteries/spirit/spirit_nodes.hpp"

class SpiritMasteryData : public MasteryData {
 public:
  std::vector<Ptr<SpiritMastery>> Mastery;  // the roots
  Ptr<SpiritMastery_SummonEnergyRegen> SummonEnergyRegen;
  Ptr<SpiritMastery_EnergyShieldAsHp> EnergyShieldAsHp;
  Ptr<SpiritMastery_GhostlyVitality> GhostVitality;
  Ptr<SpiritMastery_SoulOverflow> SoulOverflow;
  Ptr<SpiritMastery_LifeChanneling> LifeChanneling;

  MasteryTree Tree() const override { return MasteryTree::Spirit; }
  bool IsActive() const override { return !Mastery.empty() && Mastery.front()->IsActive(); }

  int AddInt() const { return SumOf(Mastery, &SpiritMastery::AddInt); }
  float ReduceMagicEquipmentRequirements() const {
    return SumOf(Mastery, &SpiritMastery::ReduceMagicEquipmentRequirements);
  }
  float MaxEnergyShieldScale() const { return SumOf(Mastery, &SpiritMastery::MaxEnergyShieldScale); }

  void Describe(Fields& f) override;
};
