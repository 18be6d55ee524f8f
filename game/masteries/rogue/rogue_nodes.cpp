#include "game/masteries/rogue/rogue_nodes.hpp"

REGISTER_TYPE(RogueMastery);

void RogueMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("addDexterity", _addDexterity);
  f("evasionStaminaPrice", _evasionStaminaPrice);
}

void RogueMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Master", "Dexterity"}, NumberText(AtLevel(_addDexterity, level), "+0;-0")));
  lines.push_back(
      StatRow({"Mastery", "Rogue-Base-EvasionStamina"}, NumberText(AtLevel(_evasionStaminaPrice, level), "+0%;-0%")));
}
