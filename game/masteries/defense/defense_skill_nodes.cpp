/*
 * Describes the fields and rows of the Defense nodes that give skills. The base class
 * MasteryActiveSkillData handles mana price and cooldown, so each method here calls it first and
 * adds only what is special to the node. The number of ground slams isn't stored in the node:
 * Capacity asks the whole tree for it.
 */
#include "game/masteries/defense/defense_skill_nodes.hpp"

#include "game/masteries/defense/defense_mastery_data.hpp"

REGISTER_TYPE(DefenseMastery_MaceGroundSlam);
REGISTER_TYPE(DefenseMastery_ShieldBash);
REGISTER_TYPE(DefenseMastery_ShieldStrike);

std::optional<int> DefenseMastery_MaceGroundSlam::Capacity() const {
  // The node must belong to a DefenseMasteryData. With one learned capacity node of +2, this
  // returns 3.
  return Mastery().As<DefenseMasteryData>()->FullMaceGroundSlamCapacity();
}

void DefenseMastery_MaceGroundSlam::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("damagePercentage", _damagePercentage);
}

void DefenseMastery_MaceGroundSlam::AddDetails(int level, std::vector<LocString>& lines) const {
  // Puts the mana price and cooldown rows, if there are such, above the damage row.
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(
      LocString("Mastery", "Defense-MaceGroundSlam-Detail", NumberText(AtLevel(_damagePercentage, level), "0%")));
}

void DefenseMastery_ShieldBash::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("damage", _damage);
  f("shieldDamagePercentage", _shieldDamagePercentage);
  f("manaRestore", _manaRestore);
  // From here on the fields are single numbers, the same at each level, unlike the lists above.
  f("speed", _speed);
  f("gravityScale", _gravityScale);
  f("pointBlankDistance", _pointBlankDistance);
  f("awayTime", _awayTime);
}

void DefenseMastery_ShieldBash::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(DamageRow(AtLevel(_damage, level)));
  lines.push_back(LocString("Mastery", "Defense-ShieldBash-Damage-Detail",
                            NumberText(AtLevel(_shieldDamagePercentage, level), "0%")));
  lines.push_back(LocString("Mastery", "Defense-ShieldBash-ManaRestore-Detail", AtLevel(_manaRestore, level)));
  lines.push_back(LocString("Mastery", "Defense-ShieldBash-SkillsReset-Detail"));
}
