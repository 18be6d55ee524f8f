// A mastery node that gives the hero a skill for one of his three slots.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

class PlayerSkillBase;

class MasteryActiveSkillData : public MasterySkillData {
 public:
  int ManaPrice() const { return AtLevel(_manaPrice, CurrentLevel()); }
  virtual float CooldownDuration() const { return AtLevel(_cooldown, CurrentLevel()); }
  // How often the skill can be used before its first use has cooled down; nullopt: once.
  virtual std::optional<int> Capacity() const { return std::nullopt; }

  PlayerSkillBase& AddSkillComponentTo(SceneObject& hero);
  virtual const TypeInfo* SkillType() const = 0;  // null if the skill's class isn't registered

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  void AddDetails(int level, std::vector<LocString>& lines) const override;

  std::vector<int> _manaPrice;
  std::vector<float> _cooldown;
};

// The base class of nodes that give a skill. A node can't include its skill, which is on a higher floor (see
// ARCHITECTURE.md), so it only declares the skill's class. REGISTER_TYPE in the skill's own file makes it known here.
//   class Skill_WarWind;
//   class WarfareMastery_WarWind : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_WarWind>
template <MasteryTree Which, class Skill> class ActiveMasteryNodeOf
    : public MasteryNodeOf<Which, MasteryActiveSkillData> {
 public:
  const TypeInfo* SkillType() const final { return RegisteredType<Skill>; }
};
