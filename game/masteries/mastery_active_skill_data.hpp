// A mastery node that gives the hero a skill for one of his three slots.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

class PlayerSkillBase;

class MasteryActiveSkillData : public MasterySkillData {
 public:
  int ManaPrice() const { return AtLevel(_manaPrice, CurrentLevel()); }
  float CooldownDuration() const { return AtLevel(_cooldown, CurrentLevel()); }
  virtual std::optional<int> Capacity() const { return std::nullopt; }  // uses that may cool down at once; none: one

  virtual PlayerSkillBase& AddSkillComponentTo(SceneObject& hero) = 0;

  void Describe(Fields& f) override;

 protected:
  void AddDetails(int level, std::vector<LocString>& lines) const override;

  std::vector<int> _manaPrice;
  std::vector<float> _cooldown;
};

// The base of the node of one skill:
//   class WarfareMastery_WarWind : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_WarWind>
template <MasteryTree Which, class Skill> class ActiveMasteryNodeOf
    : public MasteryNodeOf<Which, MasteryActiveSkillData> {
 public:
  PlayerSkillBase& AddSkillComponentTo(SceneObject& hero) override {
    Skill& skill = hero.Add<Skill>();
    skill.Data = this;
    return skill;
  }
};
