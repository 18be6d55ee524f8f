#include "game/items/drops/drop_condition.hpp"

#include "game/items/definitions/item_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DropCondition);
REGISTER_TYPE(DropCondition_EverReceivedAnyOf);

bool DropCondition_EverReceivedAnyOf::IsMet() const {
  auto& received = Facade::Storage->CurrentCharacterStorage().Progress.EverReceivedItems;
  return std::ranges::any_of(_items, [&](auto& item) { return item && received[item->Guid()].State; });
}

void DropCondition_EverReceivedAnyOf::Describe(Fields& f) { f("items", _items); }
