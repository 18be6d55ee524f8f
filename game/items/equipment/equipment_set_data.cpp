/*
 * Works out how far an equipment set is fulfilled and builds the lookup from a piece to its sets.
 * Both the total and the met number come from MetRequirementCount, in which a required piece and a
 * whole choice weigh one each, so IsComplete can simply compare them.
 */
#include "game/items/equipment/equipment_set_data.hpp"

#include <algorithm>

#include "engine/data/checker.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_data.hpp"

REGISTER_TYPE(EquipmentSetData);

std::vector<Ptr<EquipmentData>> EquipmentSetData::Pieces() const {
  std::vector<Ptr<EquipmentData>> pieces = _requiredEquipment;
  for (auto& choice : _requiredChoices) pieces.insert(pieces.end(), choice.AnyOf.begin(), choice.AnyOf.end());
  std::erase_if(pieces, [](auto& piece) { return !piece; });
  return pieces;
}

// Counts with a test that accepts everything, so empty entries, and choices that hold nothing
// else, drop out of the total as they do out of the met number. Two required pieces and a choice
// of three give 3, not 5.
int EquipmentSetData::RequirementCount() const {
  return MetRequirementCount([](EquipmentData&) { return true; });
}

int EquipmentSetData::MetRequirementCount(Test isEquipped) const {
  auto isMet = [&](const Ptr<EquipmentData>& piece) { return piece && isEquipped(*piece); };
  auto isAnyMet = [&](const EquipmentSetPieceChoice& choice) { return std::ranges::any_of(choice.AnyOf, isMet); };
  return int(std::ranges::count_if(_requiredEquipment, isMet) + std::ranges::count_if(_requiredChoices, isAnyMet));
}

bool EquipmentSetData::IsComplete(Test isEquipped) const {
  const int required = RequirementCount();
  return required > 0 && MetRequirementCount(isEquipped) == required;
}

EquipmentSetData::Index EquipmentSetData::IndexByEquipment(std::span<const Ptr<EquipmentSetData>> sets) {
  Index index;
  auto order = [](const Ptr<EquipmentSetData>& set) { return set->SortingOrder(); };
  for (auto& set : sets) {
    if (!set) continue;
    for (auto& piece : set->Pieces()) {
      auto& itsSets = index[piece];
      // Pieces can repeat a piece that is both required and a choice, so the set is added only
      // once. Sets of equal order stay in the order of `sets`, since upper_bound inserts behind
      // equals.
      if (!Contains(itsSets, set)) itsSets.insert(std::ranges::upper_bound(itsSets, order(set), {}, order), set);
    }
  }
  return index;
}

void EquipmentSetData::Describe(Fields& f) {
  f("name", _name);
  f("sortingOrder", _sortingOrder);
  f("mechanics", _mechanics);
  f("requiredEquipment", _requiredEquipment);
  f("requiredChoices", _requiredChoices);
  f("craftAllAchievement", _craftAllAchievement);
}

void EquipmentSetData::Validate(Checker& check) const {
  check.Expect(RequirementCount() > 0, "requires no equipment, so it is never complete");
}
