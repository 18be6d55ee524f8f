// The tree of shields and heavy armour.
#pragma once
#include "game/masteries/defense/defense_nodes.hpp"

class DefenseMasteryData : public MasteryData {
 public:
  std::vector<Ptr<DefenseMastery>> Mastery;  // the roots
  Ptr<DefenseMastery_AutoBlock> AutoBlock;
  Ptr<DefenseMastery_ArmourEfficiency> ArmourEfficiency;
  Ptr<MasterySkillData> MaceGroundSlam, ShieldBash;  // may be none: ask IsLearned

  MasteryTree Tree() const override { return MasteryTree::Defense; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  float StaminaFromStrength() const { return SumOf(Mastery, &DefenseMastery::StaminaFromStrength); }
  float ReduceEquipmentWeightInfluencePercentage() const {
    return SumOf(Mastery, &DefenseMastery::ReduceEquipmentWeightInfluence);
  }

  void Describe(Fields& f) override;
};
