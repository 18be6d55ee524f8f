/*
 * Describes the passive Hunting nodes, writes their rows and makes the random decision for those
 * that work by chance. HuntingMastery_Chance keeps the list of probabilities and rolls against it;
 * multiple shots and shield piercing build on it and add their own fields and texts. The roll uses
 * the hero's current level, while the rows use the level passed in.
 */
#include "game/masteries/hunting/hunting_nodes.hpp"

#include "engine/core/random.hpp"

REGISTER_TYPE(HuntingMastery);
REGISTER_TYPE(HuntingMastery_MultiShot);
REGISTER_TYPE(HuntingMastery_ShieldPierce);
REGISTER_TYPE(HuntingMastery_SpearThrowCapacity);

void HuntingMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("reduceHuntingWeaponsRequirements", _reduceHuntingWeaponsRequirements);
}

void HuntingMastery::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Hunting-Base.Accuracy"));
  // The same value goes into two rows, as one number covers both bows and spears.
  lines.push_back(LocString("Mastery", "Hunting-Base-Bow-Requirements",
                            NumberText(AtLevel(_reduceHuntingWeaponsRequirements, level), "0%")));
  lines.push_back(LocString("Mastery", "Hunting-Base-Spear-Requirements",
                            NumberText(AtLevel(_reduceHuntingWeaponsRequirements, level), "0%")));
}

bool HuntingMastery_Chance::HasLuck() const {
  const float chance = Probability();
  // The first test keeps a chance of 0 from succeeding when the random value is exactly 0, since
  // <= would accept it; it also avoids a needless draw. With a chance of 0.25, a draw of 0.2
  // succeeds and one of 0.3 fails.
  return chance > 0 && Random::Value() <= chance;
}

void HuntingMastery_Chance::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("probabilities", _probabilities);
}

void HuntingMastery_MultiShot::Describe(Fields& f) {
  // Goes through HuntingMastery_Chance and not straight to MasterySkillData; otherwise
  // "probabilities" would be left out.
  HuntingMastery_Chance::Describe(f);
  f("detailsLabel", _detailsLabel);
}

void HuntingMastery_MultiShot::AddDetails(int level, std::vector<LocString>& lines) const {
  // The label comes from the data because one class serves the double, triple and quadruple shots.
  // A temporary copy takes the value for its placeholder "0", so the stored label stays as it was.
  lines.push_back(LocString(_detailsLabel).With("0", NumberText(AtLevel(_probabilities, level), "0%")));
}

void HuntingMastery_ShieldPierce::Describe(Fields& f) {
  HuntingMastery_Chance::Describe(f);
  f("pierce", _pierce);
}

void HuntingMastery_ShieldPierce::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Hunting-ShieldPierce-Probability-Detail",
                            NumberText(AtLevel(_probabilities, level), "0%")));
  // MaxLevel counts the probabilities, so _pierce needs an entry for each of them.
  lines.push_back(
      LocString("Mastery", "Hunting-ShieldPierce-Pierce-Detail", NumberText(AtLevel(_pierce, level), "0%")));
}

void HuntingMastery_SpearThrowCapacity::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("additionalCapacity", _additionalCapacity);
  f("additionalCooldown", _additionalCooldown);
}

void HuntingMastery_SpearThrowCapacity::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Hunting-SpearThrowCapacity", AtLevel(_additionalCapacity, level)));
  // The plus sign shows that this is added to the spear throw's own cooldown: 1.5 appears as +1.5.
  lines.push_back(LocString("Master", "n-stat", LocString("Master", "Skill Cooldown Sec"),
                            NumberText(AtLevel(_additionalCooldown, level), "+0.#")));
}
