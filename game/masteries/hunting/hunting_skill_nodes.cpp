/*
 * Describes the Hunting nodes that give skills, and lets SpearThrowCapacity change the spear
 * throw. The base class supplies mana price and cooldown; SpearThrow then reaches through the tree
 * for the extra cooldown and the number of throws.
 */
#include "game/masteries/hunting/hunting_skill_nodes.hpp"

#include "game/masteries/hunting/hunting_mastery_data.hpp"

REGISTER_TYPE(HuntingMastery_ArrowBarrage);
REGISTER_TYPE(HuntingMastery_SpearThrow);

void HuntingMastery_ArrowBarrage::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("arrows", _arrows);
}

void HuntingMastery_ArrowBarrage::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Hunting-ArrowBarrage", AtLevel(_arrows, level)));
}

// SpearThrowCapacity, which allows more throws, also makes each throw cool down longer.
float HuntingMastery_SpearThrow::CooldownDuration() const {
  const auto tree = Mastery().As<HuntingMasteryData>();
  // With a base of 10 and an addition of 2, each throw cools down for 12. An unlearned
  // SpearThrowCapacity adds 0.
  return MasteryActiveSkillData::CooldownDuration() + tree->SpearThrowCapacity->AdditionalCooldown();
}

std::optional<int> HuntingMastery_SpearThrow::Capacity() const {
  return Mastery().As<HuntingMasteryData>()->FullSpearThrowCapacity();
}

void HuntingMastery_SpearThrow::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("physicalDamageScale", _physicalDamageScale);
}

void HuntingMastery_SpearThrow::AddDetails(int level, std::vector<LocString>& lines) const {
  // The cooldown row written here is the node's own value, without the addition, which
  // SpearThrowCapacity shows in a row of its own.
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(LocString("Mastery", "Hunting-SpearThrow-PhysicalDamage-Detail",
                            NumberText(AtLevel(_physicalDamageScale, level), "0%")));
}
