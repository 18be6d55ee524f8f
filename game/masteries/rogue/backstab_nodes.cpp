/*
 * Reads the numbers of the backstab nodes from data and writes the lines that explain them to the
 * player. Values kept in lists have one entry per level, and AddDetails() takes the level as a
 * parameter, so it can describe one the hero hasn't reached.
 */
#include "game/masteries/rogue/backstab_nodes.hpp"

REGISTER_TYPE(RogueMastery_Backstab);
REGISTER_TYPE(RogueMastery_AnswerFromTheShadow);
REGISTER_TYPE(RogueMastery_SilentKill);

void RogueMastery_Backstab::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  // The length of this list also sets MaxLevel().
  f("damageScale", _damageScale);
  f("otherEnemiesDamageScale", _otherEnemiesDamageScale);
  f("coneAngle", _coneAngle);
  f("reach", _reach);
}

void RogueMastery_Backstab::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-Backstab-Damage-Detail", DamageScaleAt(level)));
  lines.push_back(LocString("Mastery", "Rogue-Backstab-OtherDamage-Detail", OtherEnemiesDamageScaleAt(level)));
}

void RogueMastery_AnswerFromTheShadow::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("window", _window);
  f("coneAngle", ConeAngle);
}

void RogueMastery_AnswerFromTheShadow::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-AnswerFromTheShadow-Window-Detail", WindowAt(level)));
}

void RogueMastery_SilentKill::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("sparesChampions", _sparesChampions);
  f("rangedReach", _rangedReach);
}

// The node has a single level, so the parameter is ignored. Bosses are spared whatever the flag
// says, and the line doesn't mention them.
void RogueMastery_SilentKill::AddDetails(int, std::vector<LocString>& lines) const {
  if (_sparesChampions) lines.push_back(LocString("Mastery", "Rogue-SilentKill-Champions-Detail"));
}
