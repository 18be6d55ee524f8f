/*
 * Loads the numbers of the zombie and skeleton nodes and writes the rows of text that describe a
 * node at a given level. Describe hands the fields to the base class first, then binds the node's
 * own by name. AddDetails appends to the caller's list, so the order of the calls is the order of
 * the rows. The three skeleton nodes share their last two rows through SkeletonNodeOf.
 */
#include "game/masteries/spirit/spirit_summon_nodes.hpp"

REGISTER_TYPE(SpiritMastery_SummonMeleeSkeleton);
REGISTER_TYPE(SpiritMastery_SummonArcherSkeleton);
REGISTER_TYPE(SpiritMastery_SummonMageSkeleton);
REGISTER_TYPE(SpiritMastery_SummonZombie);
REGISTER_TYPE(SpiritMastery_PoisonousZombies);
REGISTER_TYPE(SpiritMastery_AdditionalCount);
REGISTER_TYPE(SpiritMastery_CorpselessSkeletons);

namespace {
LocString HintRow(Name key) { return LocString("Master", "item-desc-tooltip", LocString("Mastery", key)); }
}  // namespace

// Skeletons

template <class Base> void SkeletonNodeOf<Base>::AddSkeletonDetails(int level, std::vector<LocString>& lines) const {
  // The body of this template is visible only here, where the three skeleton nodes instantiate it.
  // A node with another Base in a different source file would not link without an explicit
  // instantiation.
  lines.push_back(
      LocString("Mastery", "SpiritMastery-SummonSkeleton-DamageShare", NumberText(DamageShareAt(level), "0%")));
  // StatRow comes from a base that depends on the template parameter, so the call needs this-> to
  // compile.
  lines.push_back(this->StatRow({"Mastery", "SpiritMastery-Summon-EquipmentPreset"}, NumberText(level)));
}

void SpiritMastery_SummonMeleeSkeleton::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(HintRow("SpiritMastery-SummonSkeleton-HoldToRecall"));
  // Of the three skeleton nodes, only this one is built on an active skill, so only it has the
  // hint and these rows.
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back({"Mastery", "SpiritMastery-SummonMeleeSkeleton-Ability"});
  lines.push_back(StatRow({"Mastery", "SpiritMastery-SummonSkeleton-Count"}, "+1"));
  AddSkeletonDetails(level, lines);
}

void SpiritMastery_SummonArcherSkeleton::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back({"Mastery", "SpiritMastery-SummonArcherSkeleton-Slot"});
  AddSkeletonDetails(level, lines);
}

void SpiritMastery_SummonMageSkeleton::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back({"Mastery", "SpiritMastery-SummonMageSkeleton-Slot"});
  AddSkeletonDetails(level, lines);
}

void SpiritMastery_CorpselessSkeletons::Describe(Fields& f) {
  SpiritMasterySkillData::Describe(f);
  f("lifetime", _lifetime);
  f("maxHealthLock", _maxHealthLock);
  f("ringColor", _ringColor);
}

// The level is ignored, as both values are single numbers and not lists by level. With the
// defaults, the rows get 60 and 10%.
void SpiritMastery_CorpselessSkeletons::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "SpiritMastery-CorpselessSkeletons-Ability", NumberText(_lifetime, "0.#")));
  lines.push_back(
      LocString("Mastery", "SpiritMastery-CorpselessSkeletons-HealthLock", NumberText(_maxHealthLock, "0.#%")));
}

// Zombies

void SpiritMastery_SummonZombie::Describe(Fields& f) {
  MasteryActiveSkillData::Describe(f);
  f("npcLevelScale", _npcLevelScale);
  f("preset", _preset);
}

void SpiritMastery_SummonZombie::Validate(Checker& check) const {
  MasteryActiveSkillData::Validate(check);
  // MaxLevel counts the presets alone, but both lists are read by level. With 3 presets and 2
  // scales, level 3 would have no scale of its own.
  check.Expect(_npcLevelScale.size() == _preset.size(), "needs an npcLevelScale for each preset");
}

void SpiritMastery_SummonZombie::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(HintRow("SpiritMastery-SummonZombie-HoldToRecall"));
  MasteryActiveSkillData::AddDetails(level, lines);
  lines.push_back(StatRow({"Mastery", "SpiritMastery-SummonZombie-Count"}, "+2"));
  lines.push_back(
      StatRow({"Mastery", "SpiritMastery-Summon-NpcLevelScale"}, NumberText(AtLevel(_npcLevelScale, level), "0%")));
  lines.push_back(StatRow({"Mastery", "SpiritMastery-Summon-EquipmentPreset"}, NumberText(level)));
}

void SpiritMastery_PoisonousZombies::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back({"Mastery", "SpiritMastery-PoisonousZombies-Ability"});
}

// Zombies and skeletons

void SpiritMastery_AdditionalCount::Describe(Fields& f) {
  SpiritMasterySkillData::Describe(f);
  f("addCount", _addCount);
  f("opensSkeletonSlot", _opensSkeletonSlot);
}

void SpiritMastery_AdditionalCount::AddDetails(int level, std::vector<LocString>& lines) const {
  // A slot number above 0 hides the count: with 2, the text names slot 2, though AddCount still
  // returns its own value.
  if (_opensSkeletonSlot > 0)
    lines.push_back(LocString("Mastery", "SpiritMastery-CorpselessSlot-Opens", _opensSkeletonSlot));
  else
    lines.push_back(StatRow({"Mastery", "SpiritMastery_AdditionalCount"}, NumberText(AtLevel(_addCount, level))));
}
