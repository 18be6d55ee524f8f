/*
 * Describes the data fields of the Spirit nodes and writes the rows of text that show their values
 * to the player. Describe binds each field to its key in the data, and AddDetails turns the same
 * fields into lines. The rows are made from the raw values or those of the level passed in, not
 * from the getters that depend on what the hero has learned, so a node can be described before he
 * learns it.
 */
#include "game/masteries/spirit/spirit_nodes.hpp"

REGISTER_TYPE(SpiritMastery);
REGISTER_TYPE(SpiritMastery_EnergyShieldAsHp);
REGISTER_TYPE(SpiritMastery_GhostlyVitality);
REGISTER_TYPE(SpiritMastery_SoulOverflow);
REGISTER_TYPE(SpiritMastery_LifeChanneling);
REGISTER_TYPE(SpiritMastery_SummonEnergyRegen);
REGISTER_TYPE(SpiritMastery_SharedSuffering);
// Stays registered for SpiritMasteryData, which still has a field for this node.
REGISTER_TYPE(SpiritMastery_SummonAbility);

void SpiritMastery::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("addInt", _addInt);
  f("reduceMagicEquipmentRequirements", _reduceMagicEquipmentRequirements);
  f("maxEnergyShieldScale", _maxEnergyShieldScale);
}

void SpiritMastery::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Mastery", "SpiritMastery-Base-AddInt"}, "+" + NumberText(_addInt)));
  lines.push_back(StatRow({"Mastery", "SpiritMastery-Base-ReduceMagicEquipmentRequirements"},
                          NumberText(_reduceMagicEquipmentRequirements, "+0%;-0%")));
  lines.push_back(
      StatRow({"Mastery", "SpiritMastery-Base-MaxEnergyShieldScale"}, NumberText(_maxEnergyShieldScale, "+0%;-0%")));
}

// Uses the constant, because ExtraBaseEnergyShield() would give 0 until the node is learned.
void SpiritMastery_EnergyShieldAsHp::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Mastery", "SpiritMastery-EnergyShieldAsHp-ExtraEs"}, NumberText(ExtraWhenLearned, "+0;0")));
}

// The list holds one value per level, and MaxLevel() is its size, so a further entry in the data
// adds a level. The same holds for the lists of the nodes below.
void SpiritMastery_GhostlyVitality::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("percentOverflow", _percentOverflow);
}

// Takes the value for the level asked for, which needn't be the hero's own.
void SpiritMastery_GhostlyVitality::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Mastery", "SpiritMastery-GhostlyVitality-PercentOverflow"},
                          NumberText(AtLevel(_percentOverflow, level), "0%")));
}

void SpiritMastery_SoulOverflow::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("percent", _percent);
}

void SpiritMastery_SoulOverflow::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(
      StatRow({"Mastery", "SpiritMastery-SoulOverflow-Percentage"}, NumberText(AtLevel(_percent, level), "0%")));
}

void SpiritMastery_LifeChanneling::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("damagePercentage", _damagePercentage);
}

void SpiritMastery_LifeChanneling::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Mastery", "SpiritMastery-LifeChanneling-DamagePercentage"},
                          NumberText(AtLevel(_damagePercentage, level), "0%")));
}

void SpiritMastery_SummonEnergyRegen::Describe(Fields& f) {
  MasterySkillData::Describe(f);
  f("manaRegenPerAliveSummon", _manaRegenPerAliveSummon);
}

// The value is a share of the mana regeneration for one living summon, not a total: 0.1 reads
// +10%.
void SpiritMastery_SummonEnergyRegen::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(StatRow({"Mastery", "SpiritMastery-SummonEnergyRegen-ManaRegenPerAliveSummon"},
                          NumberText(AtLevel(_manaRegenPerAliveSummon, level), "+0%;0%")));
}

// The two lists run in parallel, one pair of values per level. Until the node is learned, the
// receive share falls back to 1, so the hero takes his damage in full.
void SpiritMastery_SharedSuffering::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("transferDamagePercentage", _transferDamagePercentage);
  f("receiveDamagePercentage", _receiveDamagePercentage);
}

void SpiritMastery_SharedSuffering::Validate(Checker& check) const {
  MasteryActiveSkillData::Validate(check);
  // MaxLevel() counts only the transfer list. With three transfer values and two receive values,
  // level 3 would have no share of its own for the hero.
  check.Expect(_receiveDamagePercentage.size() == _transferDamagePercentage.size(),
               "needs as many receiveDamagePercentage as transferDamagePercentage");
}

// The rows of the active skill come first, then the two shares.
void SpiritMastery_SharedSuffering::AddDetails(int level, std::vector<LocString>& lines) const {
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(StatRow({"Mastery", "SpiritMastery-SharedSuffering-TransferDamagePercentage"},
                          NumberText(AtLevel(_transferDamagePercentage, level), "0%")));
  lines.push_back(StatRow({"Mastery", "SpiritMastery-SharedSuffering-ReceiveDamagePercentage"},
                          NumberText(AtLevel(_receiveDamagePercentage, level), "0%")));
}

// This node has no values to show, so its text is one plain line instead of a row with a number.
void SpiritMastery_SummonAbility::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back({"Mastery", "SpiritMastery-SummonAbility-Ability"});
}
