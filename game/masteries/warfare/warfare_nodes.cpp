/*
 * Loads the lists of numbers of the passive Warfare nodes and turns the values of one level into
 * rows of text. AddDetails takes the level as a parameter, so it can describe one that the hero
 * hasn't learned, while the getters in the header read the same lists at his current level. Where
 * a node has two lists, the length of the first sets MaxLevel, so the second needs a value for
 * each of those levels.
 */
#include "game/masteries/warfare/warfare_nodes.hpp"

REGISTER_TYPE(WarfareMastery);
REGISTER_TYPE(WarfareMastery_Parry);
REGISTER_TYPE(WarfareMastery_FightersEye);
REGISTER_TYPE(WarfareMastery_TwinRhythm);
REGISTER_TYPE(WarfareMastery_DeadlyRiposte);
REGISTER_TYPE(WarfareMastery_ChargedSwing);
REGISTER_TYPE(WarfareMastery_CloseQuarters);
REGISTER_TYPE(WarfareMastery_DualStance);
REGISTER_TYPE(WarfareMastery_BladeDance);
REGISTER_TYPE(WarfareMastery_ScissorStrike);

void WarfareMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("addStrength", _addStrength);
  f("oneHandedStaminaPrice", _oneHandedStaminaPrice);
}

void WarfareMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  // The format has one part for positive and one for negative numbers, so the sign is written
  // either way: 2 gives +2.
  lines.push_back(StatRow({"Master", "Strength"}, NumberText(AtLevel(_addStrength, level), "+0;-0")));
  // The stored number is a share, so -0.1 reads -10%.
  lines.push_back(StatRow({"Mastery", "Warfare-Base-OneHandedStamina"},
                          NumberText(AtLevel(_oneHandedStaminaPrice, level), "+0%;-0%")));
}

void WarfareMastery_Parry::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("window", _window);
}

void WarfareMastery_Parry::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Warfare-Parry-Window-Detail", AtLevel(_window, level)));
}

void WarfareMastery_FightersEye::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("parryWindow", _parryWindow);
  f("dualWieldBonus", _dualWieldBonus);
}

void WarfareMastery_FightersEye::AddDetails(int level, std::vector<LocString>& lines) const {
  // The same text as for the Parry node, because this window replaces that one and isn't added to
  // it.
  lines.push_back(LocString("Mastery", "Warfare-Parry-Window-Detail", AtLevel(_parryWindow, level)));
  lines.push_back(LocString("Mastery", "Warfare-FightersEye-DualBonus-Detail", AtLevel(_dualWieldBonus, level)));
}

void WarfareMastery_TwinRhythm::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("extraPrice", _extraPrice);
}

void WarfareMastery_TwinRhythm::AddDetails(int level, std::vector<LocString>& lines) const {
  // The text gets whole percent: 0.25 is passed as 25.
  lines.push_back(
      LocString("Mastery", "Warfare-TwinRhythm-Price-Detail", RoundToInt(AtLevel(_extraPrice, level) * 100)));
}

void WarfareMastery_DeadlyRiposte::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("riposteWindow", _riposteWindow);
  f("damageScale", _damageScale);
}

void WarfareMastery_DeadlyRiposte::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Warfare-DeadlyRiposte-Window-Detail", AtLevel(_riposteWindow, level)));
  // Passed as a plain factor and not as percent: 1.5 stays 1.5.
  lines.push_back(LocString("Mastery", "Warfare-DeadlyRiposte-Damage-Detail", AtLevel(_damageScale, level)));
}

void WarfareMastery_ChargedSwing::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("damageScale", _damageScale);
}

void WarfareMastery_ChargedSwing::AddDetails(int level, std::vector<LocString>& lines) const {
  // This is the factor of a full charge, so the row states the most that the node gives at that
  // level.
  lines.push_back(LocString("Mastery", "Warfare-ChargedSwing-Damage-Detail", AtLevel(_damageScale, level)));
}
