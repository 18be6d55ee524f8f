// A mastery node that gives the hero a skill for one of his three slots.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

class PlayerSkillBase;

class MasteryActiveSkillData : public MasterySkillData {
 public:
  int ManaPrice() const { return AtLevel(_manaPrice, CurrentLevel()); }
  float CooldownDuration() const { return AtLevel(_cooldown, CurrentLevel()); }
  virtual std::optional<int> Capacity() const { return std::nullopt; }  // uses that may cool down at once; none: one

  PlayerSkillBase& AddSkillComponentTo(SceneObject& hero);

  void Describe(Fields& f) override;

 protected:
  virtual const TypeInfo* SkillClass() const = 0;
  void AddDetails(int level, std::vector<LocString>& lines) const override;

  std::vector<int> _manaPrice;
  std::vector<float> _cooldown;
};

// The base of the node of one skill:
//   class WarfareMastery_WarWind : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_WarWind>
// Its file only declares the skill, which stands a floor higher. REGISTER_TYPE(Skill_WarWind) makes it known here.
template <MasteryTree Which, class Skill> class ActiveMasteryNodeOf
    : public MasteryNodeOf<Which, MasteryActiveSkillData> {
 protected:
  const TypeInfo* SkillClass() const final { return RegisteredType<Skill>; }
};
