// The nodes of the Hunting tree that give skills: see masteries/skills/hunting.
#pragma once
#include "game/masteries/hunting/hunting_nodes.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"

// Names are enough for the templates below, so the skills' headers aren't included.
class Skill_ArrowsBarrage;
class Skill_SpearThrow;

class HuntingMastery_ArrowBarrage : public ActiveMasteryNodeOf<MasteryTree::Hunting, Skill_ArrowsBarrage> {
 public:
  // Reads the list with the same AtLevel as AddDetails, so the row for the current level shows the
  // number used here.
  int Arrows() const { return AtLevel(_arrows, CurrentLevel()); }

  int MaxLevel() const override { return int(_arrows.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _arrows;
};

// Cooldown and capacity are overridden because they depend on a second node, SpearThrowCapacity,
// and not on this one's level alone.
class HuntingMastery_SpearThrow : public ActiveMasteryNodeOf<MasteryTree::Hunting, Skill_SpearThrow> {
 public:
  float PhysicalDamageScale() const { return AtLevel(_physicalDamageScale, CurrentLevel()); }
  float CooldownDuration() const override;
  std::optional<int> Capacity() const override;

  // The damage list alone sets the number of levels.
  int MaxLevel() const override { return int(_physicalDamageScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _physicalDamageScale;
};
