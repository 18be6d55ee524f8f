#include "game/masteries/warfare/warfare_nodes.hpp"

REGISTER_TYPE(WarfareMastery);
REGISTER_TYPE(WarfareMastery_Parry);
REGISTER_TYPE(WarfareMastery_FightersEye);
REGISTER_TYPE(WarfareMastery_TwinRhythm);
REGISTER_TYPE(WarfareMastery_CloseQuarters);

void WarfareMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("addStrength", _addStrength);
  f("oneHandedStaminaPrice", _oneHandedStaminaPrice);
}

void WarfareMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Master", "Strength"}, NumberText(AtLevel(_addStrength, level), "+0;-0")));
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
  lines.push_back(LocString("Mastery", "Warfare-Parry-Window-Detail", AtLevel(_parryWindow, level)));
  lines.push_back(LocString("Mastery", "Warfare-FightersEye-DualBonus-Detail", AtLevel(_dualWieldBonus, level)));
}

void WarfareMastery_TwinRhythm::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("extraPrice", _extraPrice);
}

void WarfareMastery_TwinRhythm::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      LocString("Mastery", "Warfare-TwinRhythm-Price-Detail", RoundToInt(AtLevel(_extraPrice, level) * 100)));
}
