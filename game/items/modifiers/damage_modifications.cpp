#include "game/items/modifiers/damage_modifications.hpp"

#include <algorithm>

std::vector<DamagePair> MergeArmour(std::span<const DamagePair> baseArmour, const ModificationList& modifications) {
  std::vector<DamagePair> armour(baseArmour.begin(), baseArmour.end()), additions;
  for (auto& addition : modifications.Of<AdditionalArmourModification>()) additions.push_back(addition.DamagePair);
  for (DamagePair& pair : armour) {
    const auto fitting = std::ranges::find(additions, pair.Type, &DamagePair::Type);
    if (fitting == additions.end()) continue;
    pair.Value += fitting->Value;
    additions.erase(fitting);
  }
  armour.insert(armour.end(), additions.begin(), additions.end());
  return armour;
}
