/*
 * Describes the fields and rows of the perfect block nodes, which remain known to the program
 * after they left play. They are registered and described like learnable nodes, with the base
 * class's fields first. DefenseMasteryData points to them and collects their Guids.
 */
#include "game/masteries/defense/perfect_block_nodes.hpp"

REGISTER_TYPE(DefenseMastery_PerfectBlock);
REGISTER_TYPE(DefenseMastery_PerfectBlockManaRestore);
REGISTER_TYPE(DefenseMastery_PerfectBlockHpRestore);
REGISTER_TYPE(DefenseMastery_PerfectBlockElemental);

void DefenseMastery_PerfectBlockManaRestore::Describe(Fields& f) {
  DefenseMasterySkillData::Describe(f);
  f("manaRestore", _manaRestore);
}

void DefenseMastery_PerfectBlockManaRestore::AddDetails(int level, std::vector<LocString>& lines) const {
  // The amount is a whole number of mana, while the health row below shows a share.
  lines.push_back(LocString("Mastery", "Defense-BlockManaRestore-Detail", AtLevel(_manaRestore, level)));
}

void DefenseMastery_PerfectBlockHpRestore::Describe(Fields& f) {
  DefenseMasterySkillData::Describe(f);
  f("hpRestorePercentage", _hpRestorePercentage);
}

void DefenseMastery_PerfectBlockHpRestore::AddDetails(int level, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-PerfectBlockHpRestore-Detail",
                            NumberText(AtLevel(_hpRestorePercentage, level), "0%")));
}

// Ignores the level, as the text has no number in it.
void DefenseMastery_PerfectBlockElemental::AddDetails(int, std::vector<LocString>& lines) const {
  lines.push_back(LocString("Mastery", "Defense-PerfectBlockElemental-Detail"));
}
