#include "game/masteries/defense/defense_nodes.hpp"

REGISTER_TYPE(DefenseMastery);
REGISTER_TYPE(DefenseMastery_AutoBlock);
REGISTER_TYPE(DefenseMastery_ArmourEfficiency);

void DefenseMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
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
