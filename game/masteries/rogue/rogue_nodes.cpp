/*
 * Loads the passive nodes' numbers and turns them into lines of text for a given level. Each
 * Describe() first lets the base class handle its own fields. The lists hold one value per level,
 * while plain fields such as Reach and SpeedScale are the same at every level.
 */
#include "game/masteries/rogue/rogue_nodes.hpp"

REGISTER_TYPE(RogueMastery);
REGISTER_TYPE(RogueMastery_BetweenThePlates);
REGISTER_TYPE(RogueMastery_CoupDeGrace);
REGISTER_TYPE(RogueMastery_Hamstring);
REGISTER_TYPE(RogueMastery_PerfectDodge);

void RogueMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("addDexterity", _addDexterity);
  f("evasionStaminaPrice", _evasionStaminaPrice);
}

// Both formats spell out the sign: 3 dexterity reads "+3", and a price of -0.1 reads "-10%".
void RogueMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Master", "Dexterity"}, NumberText(AtLevel(_addDexterity, level), "+0;-0")));
  lines.push_back(
      StatRow({"Mastery", "Rogue-Base-EvasionStamina"}, NumberText(AtLevel(_evasionStaminaPrice, level), "+0%;-0%")));
}

void RogueMastery_BetweenThePlates::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("armourIgnore", _armourIgnore);
}

void RogueMastery_BetweenThePlates::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      LocString("Mastery", "Rogue-BetweenThePlates-Ignore-Detail", NumberText(AtLevel(_armourIgnore, level), "0%")));
}

void RogueMastery_CoupDeGrace::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("damageScale", _damageScale);
  f("reach", Reach);
}

void RogueMastery_CoupDeGrace::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-CoupDeGrace-Damage-Detail", DamageScaleAt(level)));
}

void RogueMastery_Hamstring::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  // This list's length sets MaxLevel(), and only the duration grows with the level.
  f("duration", _duration);
  f("speedScale", SpeedScale);
  f("bossDurationScale", BossDurationScale);
}

// The text gives the loss of speed, not what is left: a SpeedScale of 0.6 reads "40%". The
// duration is the one for ordinary enemies, before BossDurationScale.
void RogueMastery_Hamstring::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      LocString("Mastery", "Rogue-Hamstring-Limp-Detail", NumberText(1 - SpeedScale, "0%"), DurationAt(level)));
}

void RogueMastery_PerfectDodge::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("window", _window);
}

void RogueMastery_PerfectDodge::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Rogue-PerfectDodge-Window-Detail", WindowAt(level)));
}
