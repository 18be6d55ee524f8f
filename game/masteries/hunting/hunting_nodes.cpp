#include "game/masteries/hunting/hunting_nodes.hpp"

REGISTER_TYPE(HuntingMastery);
REGISTER_TYPE(HuntingMastery_MultiShot);
REGISTER_TYPE(HuntingMastery_ShieldPierce);

void HuntingMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("reduceHuntingWeaponsRequirements", _reduceHuntingWeaponsRequirements);
}

void HuntingMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Hunting-Base.Accuracy"));
  lines.push_back(LocString("Mastery", "Hunting-Base-Bow-Requirements",
                            NumberText(AtLevel(_reduceHuntingWeaponsRequirements, level), "0%")));
  lines.push_back(LocString("Mastery", "Hunting-Base-Spear-Requirements",
                            NumberText(AtLevel(_reduceHuntingWeaponsRequirements, level), "0%")));
}

void HuntingMastery_MultiShot::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("probabilities", _probabilities);
  f("detailsLabel", _detailsLabel);
}

void HuntingMastery_MultiShot::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString(_detailsLabel).With("0", NumberText(AtLevel(_probabilities, level), "0%")));
}

void HuntingMastery_ShieldPierce::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("probabilities", _probabilities);
  f("pierce", _pierce);
}

void HuntingMastery_ShieldPierce::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Hunting-ShieldPierce-Probability-Detail",
                            NumberText(AtLevel(_probabilities, level), "0%")));
  lines.push_back(
      LocString("Mastery", "Hunting-ShieldPierce-Pierce-Detail", NumberText(AtLevel(_pierce, level), "0%")));
}
