// The nodes of the Spirit tree but those of summons. Each value is that of the selected hero's level, and 0 until it is
// learned.
#pragma once
#include "game/masteries/mastery_active_skill_data.hpp"

class Skill_SharedSuffering;

using SpiritMasterySkillData = MasteryNodeOf<MasteryTree::Spirit>;
template <class Skill> using SpiritMasteryActiveSkillData = ActiveMasteryNodeOf<MasteryTree::Spirit, Skill>;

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

// A link to an enemy, who bears a part of each blow against the hero.
class SpiritMastery_SharedSuffering : public SpiritMasteryActiveSkillData<Skill_SharedSuffering> {
 public:
  float TransferDamagePercentage() const { return AtCurrentLevel(_transferDamagePercentage); }
  float ReceiveDamagePercentage() const {
    return AtCurrentLevel(_receiveDamagePercentage, 1.f);
  }  // what he still takes

  int MaxLevel() const override { return int(_transferDamagePercentage.size()); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _transferDamagePercentage, _receiveDamagePercentage;
};

// No longer part of the tree. Its points go back to heroes of older saves.
class SpiritMastery_SummonAbility : public SpiritMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};
