// The passive nodes of the Defense tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "engine/math/color.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/masteries/mastery_skill_data.hpp"

using DefenseMasterySkillData = MasteryNodeOf<MasteryTree::Defense>;

LocString DamageRow(const DamagePair& damage);  // "Strike damage: 12"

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

// More slams before the first has cooled down.
class DefenseMastery_MaceGroundSlamCapacity : public DefenseMasterySkillData {
 public:
  int AdditionalCapacity() const { return AtCurrentLevel(_additionalCapacity); }

  int MaxLevel() const override { return int(_additionalCapacity.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _additionalCapacity;
};

// The slam strikes once more at the same place.
class DefenseMastery_MaceGroundSlamEcho : public DefenseMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

// The echo throws stones.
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

// A thrown shield heals.
class DefenseMastery_ShieldBashRestoreHp : public DefenseMasterySkillData {
 public:
  float RestoreMaxHepPercentage() const { return AtCurrentLevel(_restoreMaxHepPercentage); }  // a share of all health

  int MaxLevel() const override { return int(_restoreMaxHepPercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _restoreMaxHepPercentage;
};
