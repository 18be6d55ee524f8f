// The passive nodes of the Rogue tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using RogueMasterySkillData = MasteryNodeOf<MasteryTree::Rogue>;

// A root.
class RogueMastery : public RogueMasterySkillData {
 public:
  int AddDexterity() const { return AtCurrentLevel(_addDexterity); }
  float EvasionStaminaPrice() const { return AtCurrentLevel(_evasionStaminaPrice); }  // a signed share

  int MaxLevel() const override { return int(_addDexterity.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _addDexterity;
  std::vector<float> _evasionStaminaPrice;
};
