// The passive nodes of the Defense tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using DefenseMasterySkillData = MasteryNodeOf<MasteryTree::Defense>;

// A root.
class DefenseMastery : public DefenseMasterySkillData {
 public:
  float StaminaFromStrength() const { return AtCurrentLevel(_staminaFromStrength); }  // for each point
  float ReduceEquipmentWeightInfluence() const {
    return AtCurrentLevel(_reduceEquipmentWeightInfluence);
  }  // negative helps

  int MaxLevel() const override { return int(_reduceEquipmentWeightInfluence.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _staminaFromStrength;
  std::vector<float> _reduceEquipmentWeightInfluence;
};

// The chance that a shield blocks by itself.
class DefenseMastery_AutoBlock : public DefenseMasterySkillData {
 public:
  float Probability() const { return AtCurrentLevel(_probabilities); }

  int MaxLevel() const override { return int(_probabilities.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _probabilities;
};

class DefenseMastery_ArmourEfficiency : public DefenseMasterySkillData {
 public:
  float FlatArmourEff() const { return AtCurrentLevel(_flatArmourEff); }

  int MaxLevel() const override { return int(_flatArmourEff.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _flatArmourEff;
};
