// The passive nodes of the Hunting tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using HuntingMasterySkillData = MasteryNodeOf<MasteryTree::Hunting>;

// A root.
class HuntingMastery : public HuntingMasterySkillData {
 public:
  float ReduceHuntingWeaponsRequirements() const {
    return AtCurrentLevel(_reduceHuntingWeaponsRequirements);
  }  // a signed share

  int MaxLevel() const override { return int(_reduceHuntingWeaponsRequirements.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _reduceHuntingWeaponsRequirements;
};

// The chance of one more arrow or spear.
class HuntingMastery_MultiShot : public HuntingMasterySkillData {
 public:
  float Probability() const { return AtCurrentLevel(_probabilities); }

  int MaxLevel() const override { return int(_probabilities.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _probabilities;
  LocString _detailsLabel;
};

// The chance that a share of the damage goes through a shield.
class HuntingMastery_ShieldPierce : public HuntingMasterySkillData {
 public:
  float Probability() const { return AtCurrentLevel(_probabilities); }
  float Pierce() const { return AtCurrentLevel(_pierce); }

  int MaxLevel() const override { return int(_probabilities.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _probabilities;
  std::vector<float> _pierce;
};
