// The nodes of the Defense tree that give skills: see masteries/skills/defense.
#pragma once
#include "game/masteries/defense/defense_nodes.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"

// The skills are needed here only as names for the template arguments below, so their headers stay
// out of this one.
class Skill_MaceGroundSlam;
class Skill_ShieldStrike;
class Skill_ShieldThrow;

// The length of _damagePercentage sets the number of levels. Mana price and cooldown have lists of
// their own in the base class.
class DefenseMastery_MaceGroundSlam : public ActiveMasteryNodeOf<MasteryTree::Defense, Skill_MaceGroundSlam> {
 public:
  float DamagePercentage() const { return AtCurrentLevel(_damagePercentage); }
  std::optional<int> Capacity() const override;

  int MaxLevel() const override { return int(_damagePercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damagePercentage;
};

class DefenseMastery_ShieldBash : public ActiveMasteryNodeOf<MasteryTree::Defense, Skill_ShieldThrow> {
 public:
  DamagePair AdditionalFlatDamage() const { return AtCurrentLevel(_damage); }
  // The second argument replaces the usual fallback of 0: without a learned level the share is 1,
  // which is 100%, and not nothing.
  float ShieldDamagePercentage() const { return AtCurrentLevel(_shieldDamagePercentage, 1.f); }
  int ManaRestore() const { return AtCurrentLevel(_manaRestore); }
  float Speed() const { return _speed; }
  float GravityScale() const { return _gravityScale; }
  float PointBlankDistance() const { return _pointBlankDistance; }
  float AwayTime() const { return _awayTime; }

  // _shieldDamagePercentage and _manaRestore are read with the same level, so give them as many
  // entries as _damage.
  int MaxLevel() const override { return int(_damage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<DamagePair> _damage;
  std::vector<float> _shieldDamagePercentage;
  std::vector<int> _manaRestore;
  // Starting values for the fields that Describe names.
  float _speed = 20, _gravityScale = 0.5f, _pointBlankDistance = 2, _awayTime = 4;
};

// Has no numbers of its own: only the link to its skill sets it apart from the base class.
class DefenseMastery_ShieldStrike : public ActiveMasteryNodeOf<MasteryTree::Defense, Skill_ShieldStrike> {};
