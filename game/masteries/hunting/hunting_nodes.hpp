// The passive nodes of the Hunting tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using HuntingMasterySkillData = MasteryNodeOf<MasteryTree::Hunting>;

// A node that takes effect now and then.
class HuntingMastery_Chance : public HuntingMasterySkillData {
 public:
  float Probability() const { return AtCurrentLevel(_probabilities); }
  bool HasLuck() const;  // rolls: never until it is learned

  int MaxLevel() const override { return int(_probabilities.size()); }
  void Describe(Fields& f) override;

 protected:
  std::vector<float> _probabilities;
};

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

// More throws of a spear before the first has cooled down.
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
