/*
 * Lets a drop through once the current character has received at least one of the listed items, as
 * noted in the save.
 */
#include "game/items/drops/drop_condition.hpp"

#include "engine/data/checker.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DropCondition);
REGISTER_TYPE(DropCondition_EverReceivedAnyOf);

bool DropCondition_EverReceivedAnyOf::IsMet() const {
  auto& received = Facade::Storage->CurrentCharacterStorage().Progress.EverReceivedItems;
  // Empty entries are skipped, and with an empty list the condition is never met.
  return std::ranges::any_of(_items, [&](auto& item) { return item && received[item->Guid()].State; });
}

void DropCondition_EverReceivedAnyOf::Describe(Fields& f) { f("items", _items); }

void DropCondition_EverReceivedAnyOf::Validate(Checker& check) const {
  check.Expect(std::ranges::none_of(_items, [](auto& item) { return bool(item.template As<EquipmentData>()); }),
               "names equipment, of which nobody notes that it was received");
}
