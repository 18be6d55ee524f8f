// The passive nodes of the Hunting tree. Their functions return the value for the level to which the selected hero has
// learned the node, or 0 if he hasn't learned it.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using HuntingMasterySkillData = MasteryNodeOf<MasteryTree::Hunting>;

// The base class of nodes that take effect at random.
class HuntingMastery_Chance : public HuntingMasterySkillData {
 public:
  float Probability() const { return AtCurrentLevel(_probabilities); }
  bool HasLuck() const;  // true with this probability, decided anew at each call

  int MaxLevel() const override { return int(_probabilities.size()); }
  void Describe(Fields& f) override;

 protected:
  std::vector<float> _probabilities;
};

// A root node of the Hunting tree.
class HuntingMastery : public HuntingMasterySkillData {
 public:
  // Changes the stamina price of bows and spears: -0.1 makes it 10% lower.
  float ReduceHuntingWeaponsRequirements() const { return AtCurrentLevel(_reduceHuntingWeaponsRequirements); }

  int MaxLevel() const override { return int(_reduceHuntingWeaponsRequirements.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _reduceHuntingWeaponsRequirements;
};

// The chance that a shot or throw has one more arrow or spear.
class HuntingMastery_MultiShot : public HuntingMastery_Chance {
 public:
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  LocString _detailsLabel;
};

// The chance that a share of the damage goes through a shield.
class HuntingMastery_ShieldPierce : public HuntingMastery_Chance {
 public:
  float Pierce() const { return AtCurrentLevel(_pierce); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _pierce;
};

// Allows more spear throws before the first one has cooled down.
class HuntingMastery_SpearThrowCapacity : public HuntingMasterySkillData {
 public:
  int AdditionalCapacity() const { return AtCurrentLevel(_additionalCapacity); }
  float AdditionalCooldown() const { return AtCurrentLevel(_additionalCooldown); }

  int MaxLevel() const override { return int(_additionalCapacity.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _additionalCapacity;
  std::vector<float> _additionalCooldown;
};
