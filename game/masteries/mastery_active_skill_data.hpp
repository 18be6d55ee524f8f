// A mastery node that gives the hero a skill for one of his three slots.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

class PlayerSkillBase;

class MasteryActiveSkillData : public MasterySkillData {
 public:
  int ManaPrice() const { return AtLevel(_manaPrice, CurrentLevel()); }
  virtual float CooldownDuration() const { return AtLevel(_cooldown, CurrentLevel()); }
  virtual std::optional<int> Capacity() const { return std::nullopt; }  // uses that may cool down at once; none: one

  PlayerSkillBase& AddSkillComponentTo(SceneObject& hero);
  virtual const TypeInfo* SkillType() const = 0;  // none if nobody has registered it

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  void AddDetails(int level, std::vector<LocString>& lines) const override;

  std::vector<int> _manaPrice;
  std::vector<float> _cooldown;
};

// The base of the node of one skill. Skills stand a floor above their nodes, which only name them. The skill's own file
// has a REGISTER_TYPE, by which it is found.
//   class Skill_WarWind;
//   class WarfareMastery_WarWind : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_WarWind>
template <MasteryTree Which, class Skill> class ActiveMasteryNodeOf
    : public MasteryNodeOf<Which, MasteryActiveSkillData> {
 public:
  const TypeInfo* SkillType() const final { return RegisteredType<Skill>; }
};
