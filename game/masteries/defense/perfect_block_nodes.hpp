// Nodes that can't be learned any more. Points that old saves have in them are given back by mail.
#pragma once
#include "game/masteries/defense/defense_nodes.hpp"

// Adds neither fields nor rows to the base class; the type serves to tell this node from the
// others.
class DefenseMastery_PerfectBlock : public DefenseMasterySkillData {};

class DefenseMastery_PerfectBlockManaRestore : public DefenseMasterySkillData {
 public:
  int ManaRestore() const { return AtCurrentLevel(_manaRestore); }

  // One entry for each level: a list of five makes this 5.
  int MaxLevel() const override { return int(_manaRestore.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _manaRestore;
};

class DefenseMastery_PerfectBlockHpRestore : public DefenseMasterySkillData {
 public:
  // A fraction, which AddDetails shows as a percentage: 0.03 becomes 3%.
  float HpRestorePercentage() const { return AtCurrentLevel(_hpRestorePercentage); }

  int MaxLevel() const override { return int(_hpRestorePercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _hpRestorePercentage;
};

// Without a list of values it doesn't override MaxLevel or Describe, and its getters are those of
// the base class.
class DefenseMastery_PerfectBlockElemental : public DefenseMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};
