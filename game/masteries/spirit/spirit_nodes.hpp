// The passive nodes of the Spirit tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using SpiritMasterySkillData = MasteryNodeOf<MasteryTree::Spirit>;

// A root.
class SpiritMastery : public SpiritMasterySkillData {
 public:
  int AddInt() const { return IsActive() ? _addInt : 0; }
  float ReduceMagicEquipmentRequirements() const { return IsActive() ? _reduceMagicEquipmentRequirements : 0; }
  float MaxEnergyShieldScale() const { return IsActive() ? _maxEnergyShieldScale : 0; }

  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  int _addInt = 0;
  float _reduceMagicEquipmentRequirements = 0, _maxEnergyShieldScale = 0;
};

class SpiritMastery_EnergyShieldAsHp : public SpiritMasterySkillData {
 public:
  int ExtraBaseEnergyShield() const { return IsActive() ? ExtraWhenLearned : 0; }

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  static constexpr int ExtraWhenLearned = 50;
};

// The share of the energy shield that may overflow.
class SpiritMastery_GhostlyVitality : public SpiritMasterySkillData {
 public:
  float EsPercentage() const { return AtCurrentLevel(_percentOverflow); }

  int MaxLevel() const override { return int(_percentOverflow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _percentOverflow;
};

// The share of needless healing that fills the overflow.
class SpiritMastery_SoulOverflow : public SpiritMasterySkillData {
 public:
  float Percentage() const { return AtCurrentLevel(_percent); }

  int MaxLevel() const override { return int(_percent.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _percent;
};

// Mana that is lacking is paid with so much health. The node itself is the tag of that damage.
class SpiritMastery_LifeChanneling : public SpiritMasterySkillData {
 public:
  float DamagePercentage() const { return AtCurrentLevel(_damagePercentage); }

  int MaxLevel() const override { return int(_damagePercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damagePercentage;
};

class SpiritMastery_SummonEnergyRegen : public SpiritMasterySkillData {
 public:
  float ManaRegenPerAliveSummon() const { return AtCurrentLevel(_manaRegenPerAliveSummon); }  // a share

  int MaxLevel() const override { return int(_manaRegenPerAliveSummon.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _manaRegenPerAliveSummon;
};
