/*
 * Sets up the skill slots and prices taking back points, up to 5,000 each.
 */
#include "game/save/schema/hero/masteries.hpp"

#include <algorithm>

Masteries::Masteries(PropertiesContainer* parent, MemberKey key) : AutoExpandItemsContainer(parent, key) {
  for (int slot : {1, 2, 3}) ActiveSkillSlots[slot];
}

int Masteries::GetDowngradePrice(int moveDowngradePoints) const {
  int price = 0;
  // After two earlier points, two more cost 600 + 650 = 1250.
  for (int i = 0; i < moveDowngradePoints; ++i) price += GetNextPointPrice(TotalDowngradedPoints + i);
  return price;
}

int Masteries::GetNextPointPrice(int alreadyRemovedCount) { return 500 + 50 * std::min(alreadyRemovedCount, 90); }
