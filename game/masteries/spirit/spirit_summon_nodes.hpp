// The Spirit nodes for zombies and skeletons.
#pragma once
#include "engine/math/color.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/masteries/spirit/spirit_nodes.hpp"

class Skill_SummonSkeleton;
class Skill_SummonZombie;

enum class SummonedSkeletonType { Melee, Archer, Mage };  // the save stores their numbers

// What the nodes of the three kinds of skeleton have in common. Functions whose names end in `At` return the value of
// any level, learned or not.
class ISummonSkeletonMasterySkillData {
 public:
  virtual ~ISummonSkeletonMasterySkillData() = default;
  virtual int CurrentLevel() const = 0;
  virtual float DamageShare() const = 0;  // the damage of each hit, as a share of the hero's average damage
  virtual Ptr<::EquipmentPreset> EquipmentPreset() const = 0;
  virtual float DamageShareAt(int level) const = 0;
  virtual Ptr<::EquipmentPreset> PresetAt(int level) const = 0;
};

template <class Base> class SkeletonNodeOf : public Base, public ISummonSkeletonMasterySkillData {
 public:
  int CurrentLevel() const final { return Base::CurrentLevel(); }
  float DamageShare() const final { return this->AtCurrentLevel(_damageShare); }
  Ptr<::EquipmentPreset> EquipmentPreset() const final { return this->AtCurrentLevel(_preset); }
  float DamageShareAt(int level) const final { return this->AtLevel(_damageShare, level); }
  Ptr<::EquipmentPreset> PresetAt(int level) const final { return this->AtLevel(_preset, level); }

  int MaxLevel() const override { return int(_preset.size()); }
  void Describe(Fields& f) override {
    Base::Describe(f);
    f("damageShare", _damageShare);
    f("preset", _preset);
  }

 protected:
  void AddSkeletonDetails(int level, std::vector<LocString>& lines) const;

 private:
  std::vector<float> _damageShare;
  std::vector<Ptr<::EquipmentPreset>> _preset;
};

// Gives the skill that raises skeletons of all kinds, and opens the first slot for them.
class SpiritMastery_SummonMeleeSkeleton : public SkeletonNodeOf<SpiritMasteryActiveSkillData<Skill_SummonSkeleton>> {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

class SpiritMastery_SummonArcherSkeleton : public SkeletonNodeOf<SpiritMasterySkillData> {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

class SpiritMastery_SummonMageSkeleton : public SkeletonNodeOf<SpiritMasterySkillData> {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

class SpiritMastery_SummonZombie : public SpiritMasteryActiveSkillData<Skill_SummonZombie> {
 public:
  // The share of the hero's maximum mana that each living zombie locks, but never less than LeastManaLocked points.
  static constexpr float ZombiesManaLockPercentage = 0.05f;

  Ptr<::EquipmentPreset> EquipmentPreset() const { return AtCurrentLevel(_preset); }
  float NpcLevelScale() const { return AtCurrentLevel(_npcLevelScale); }  // a zombie's level as a share of the hero's

  int MaxLevel() const override { return int(_preset.size()); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _npcLevelScale;
  std::vector<Ptr<::EquipmentPreset>> _preset;
};

class SpiritMastery_PoisonousZombies : public SpiritMasterySkillData {
  void AddDetails(int level, std::vector<LocString>& lines) const override;
};

// Allows more zombies, or opens one more slot for skeletons, depending on the list of SpiritMasteryData that it is in.
class SpiritMastery_AdditionalCount : public SpiritMasterySkillData {
 public:
  int AddCount() const { return AtCurrentLevel(_addCount); }

  int MaxLevel() const override { return int(_addCount.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _addCount;
  // If above 0, the node's text names this slot (from 1) instead of the count.
  int _opensSkeletonSlot = 0;
};

// Lets skeletons rise without a corpse, for a while and at the price of some of the hero's health.
class SpiritMastery_CorpselessSkeletons : public SpiritMasterySkillData {
 public:
  float Lifetime() const { return _lifetime; }
  // The share of the hero's maximum health that each of these skeletons locks.
  float MaxHealthLock() const { return _maxHealthLock; }
  Color RingColor() const { return _ringColor; }

  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  float _lifetime = 60;
  float _maxHealthLock = 0.1f;
  Color _ringColor{0.86f, 0.84f, 0.72f, 0.85f};
};
