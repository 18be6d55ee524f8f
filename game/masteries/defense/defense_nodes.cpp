/*
 * Describes the data fields of the passive Defense nodes and writes the text rows that show their
 * effects. Each Describe passes the fields to MasterySkillData first and then adds the node's own
 * lists, one value for each level. Each AddDetails appends to the caller's rows and leaves those
 * already there alone. The values in the rows come from the level passed in, not from the hero's
 * current one, so a caller can ask for a level he hasn't reached.
 */
#include "game/masteries/defense/defense_nodes.hpp"

REGISTER_TYPE(DefenseMastery);
REGISTER_TYPE(DefenseMastery_AutoBlock);
REGISTER_TYPE(DefenseMastery_ArmourEfficiency);
REGISTER_TYPE(DefenseMastery_MaceGroundSlamCapacity);
REGISTER_TYPE(DefenseMastery_MaceGroundSlamEcho);
REGISTER_TYPE(DefenseMastery_SlamEchoDebris);
REGISTER_TYPE(DefenseMastery_ShieldBashRestoreHp);

// Builds the row from two nested texts: the name of the damage type becomes an argument of the
// general "n-stat" row. The name's key is made from the type's Guid, so a type with the Guid "abc"
// needs a text under "damage-type-abc". The skill nodes use this function too.
LocString DamageRow(const DamagePair& damage) {
  const LocString kind("Master", Name(fmt::format("damage-type-{}", damage.Type.Guid())));
  return LocString("Master", "n-stat", kind, damage.TotalValue());
}

void DefenseMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  // Both lists are read with the same level, but MaxLevel counts only the second, so keep them
  // equally long.
  f("staminaFromStrength", _staminaFromStrength);
  f("reduceEquipmentWeightInfluence", _reduceEquipmentWeightInfluence);
}

void DefenseMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-StaminaFromStrength-Detail",
                            NumberText(AtLevel(_staminaFromStrength, level), "0%")));
  lines.push_back(LocString("Mastery", "Defense-ReduceWeight-Detail",
                            NumberText(AtLevel(_reduceEquipmentWeightInfluence, level), "0%")));
}

void DefenseMastery_AutoBlock::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("probabilities", _probabilities);
}

void DefenseMastery_AutoBlock::AddDetails(int level, std::vector<LocString>& lines) const {
  // Chances are stored as fractions: 0.25 is shown as 25%.
  lines.push_back(LocString("Mastery", "Defense-AutoBlock-Detail", NumberText(AtLevel(_probabilities, level), "0%")));
}

void DefenseMastery_ArmourEfficiency::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("flatArmourEff", _flatArmourEff);
}

void DefenseMastery_ArmourEfficiency::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      LocString("Mastery", "Defense-ArmourEff-Detail", NumberText(AtLevel(_flatArmourEff, level), "+0%;0%;-0%")));
}

void DefenseMastery_MaceGroundSlamCapacity::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("additionalCapacity", _additionalCapacity);
}

void DefenseMastery_MaceGroundSlamCapacity::AddDetails(int level, std::vector<LocString>& lines) const {
  // A whole number goes into the text as it is, without NumberText.
  lines.push_back(LocString("Mastery", "Defense-MaceGroundSlamCapacity", AtLevel(_additionalCapacity, level)));
}

// The level has no name here because the text is the same at each level. The node has no fields of
// its own, and so no Describe.
void DefenseMastery_MaceGroundSlamEcho::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-MaceGroundSlamEcho-Detail"));
}

void DefenseMastery_SlamEchoDebris::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("debrisCount", _debrisCount);
  f("debrisDamage", _debrisDamage);
}

void DefenseMastery_SlamEchoDebris::AddDetails(int level, std::vector<LocString>& lines) const {
  // The order matters to the reader: the number of stones, then a line that introduces their
  // damage, then the damage itself from DamageRow.
  lines.push_back(LocString("Mastery", "Defense-SlamEchoDebrisCount-Detail", AtLevel(_debrisCount, level)));
  lines.push_back(LocString("Mastery", "Defense-SlamEchoDebrisDamage-Detail"));
  lines.push_back(DamageRow(AtLevel(_debrisDamage, level)));
}

void DefenseMastery_ShieldBashRestoreHp::Describe(Fields& f) {
  // The key below must match the data letter for letter, including its odd spelling.
  MasterySkillData::Describe(f);
  f("restoreMaxHepPercentage", _restoreMaxHepPercentage);
}

void DefenseMastery_ShieldBashRestoreHp::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-ShieldBashRestoreHp-Detail",
                            NumberText(AtLevel(_restoreMaxHepPercentage, level), "0%")));
}
