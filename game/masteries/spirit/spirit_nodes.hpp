// The nodes of the Spirit tree except those for zombies and skeletons. Their functions return the value for the level
// to which the selected hero has learned the node, or a value without effect if he hasn't learned it.
#pragma once
#include "game/masteries/mastery_active_skill_data.hpp"

class Skill_SharedSuffering;

using SpiritMasterySkillData = MasteryNodeOf<MasteryTree::Spirit>;
template <class Skill> using SpiritMasteryActiveSkillData = ActiveMasteryNodeOf<MasteryTree::Spirit, Skill>;

// A root node of the Spirit tree.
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

// Lets the energy shield overflow: it can be filled beyond its maximum, by EsPercentage() of that maximum.
class SpiritMastery_GhostlyVitality : public SpiritMasterySkillData {
 public:
  float EsPercentage() const { return AtCurrentLevel(_percentOverflow); }

  int MaxLevel() const override { return int(_percentOverflow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _percentOverflow;
};

// The share of excess healing that goes into the energy shield and, once that is full, into its overflow.
class SpiritMastery_SoulOverflow : public SpiritMasterySkillData {
 public:
  float Percentage() const { return AtCurrentLevel(_percent); }

  int MaxLevel() const override { return int(_percent.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _percent;
};

// If the hero has too little mana, he pays with health: DamagePercentage() for each missing point. This damage is
// tagged with the node itself.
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
  // The share of the hero's mana regeneration that each living summon adds to it.
  float ManaRegenPerAliveSummon() const { return AtCurrentLevel(_manaRegenPerAliveSummon); }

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
  // The share of the damage that the hero still takes.
  float ReceiveDamagePercentage() const { return AtCurrentLevel(_receiveDamagePercentage, 1.f); }

  int MaxLevel() const override { return int(_transferDamagePercentage.size()); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _transferDamagePercentage, _receiveDamagePercentage;
};

// No longer part of the tree. Heroes of old saves get the points that they spent on it back by mail.
class SpiritMastery_SummonAbility : public SpiritMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};
