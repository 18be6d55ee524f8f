// Passive nodes of the Defense tree. Their functions return the value for the level to which the selected hero has
// learned the node, or 0 if he hasn't learned it.
#pragma once
#include "engine/math/color.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/masteries/mastery_skill_data.hpp"

using DefenseMasterySkillData = MasteryNodeOf<MasteryTree::Defense>;

LocString DamageRow(const DamagePair& damage);  // "Strike damage: 12"

// A root node of the Defense tree.
class DefenseMastery : public DefenseMasterySkillData {
 public:
  float StaminaFromStrength() const { return AtCurrentLevel(_staminaFromStrength); }  // for each point of strength
  // -0.1 raises the carry limit by 10% of the gear's weight.
  float ReduceEquipmentWeightInfluence() const { return AtCurrentLevel(_reduceEquipmentWeightInfluence); }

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

// Allows more ground slams before the first one has cooled down.
class DefenseMastery_MaceGroundSlamCapacity : public DefenseMasterySkillData {
 public:
  int AdditionalCapacity() const { return AtCurrentLevel(_additionalCapacity); }

  int MaxLevel() const override { return int(_additionalCapacity.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _additionalCapacity;
};

// A ground slam is followed by an echo: a second blow at the same place.
class DefenseMastery_MaceGroundSlamEcho : public DefenseMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

// The echo of a ground slam throws stones.
class DefenseMastery_SlamEchoDebris : public DefenseMasterySkillData {
 public:
  int DebrisCount() const { return AtCurrentLevel(_debrisCount); }
  DamagePair DebrisDamage() const { return AtCurrentLevel(_debrisDamage); }

  int MaxLevel() const override { return int(_debrisCount.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _debrisCount;
  std::vector<DamagePair> _debrisDamage;
};

// A thrown shield heals the hero when it hits.
class DefenseMastery_ShieldBashRestoreHp : public DefenseMasterySkillData {
 public:
  float RestoreMaxHepPercentage() const { return AtCurrentLevel(_restoreMaxHepPercentage); }  // a share of max health

  int MaxLevel() const override { return int(_restoreMaxHepPercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _restoreMaxHepPercentage;
};
