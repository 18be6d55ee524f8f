/*
 * Turns the slots that the template lays out into what the base window works with, and answers
 * whoever waits on WaitForResult. OnCreated builds the slots once the base class is ready. Give
 * answers with Success and removes the things from the current character's inventory; closing
 * answers with Failure unless an answer is there already.
 */
#include "game/ui/windows/items/giving/window_give_item.hpp"

#include "engine/data/types.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/filters/slot_filters.hpp"
#include "game/ui/windows/items/item_flags.hpp"

REGISTER_TYPE(Window_GiveItem);
REGISTER_TYPE(Window_GiveItem_Slot);

bool Window_GiveItem_Slot::Fits(IInventoryItem& item) const {
  if (!item.Data()->ItemCategory().Is(ItemCategory)) return false;
  // The filter is optional: without one on the object, the category alone decides.
  const auto filter = Find<ISlotFilter>();
  return !filter || filter->Filter()(item);
}

void Window_GiveItem::Describe(Fields& f) {
  GiveItemWindow::Describe(f);
  f("allSlots", _allSlots, Fill::Child);
}

void Window_GiveItem::OnCreated() {
  GiveItemWindow::OnCreated();
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet(Results::Failure); });
  std::vector<Slot> slots;
  for (auto slot : _allSlots) {
    // Worn or locked things may fit the slot, but can't be chosen.
    auto isFree = [](IInventoryItem& item) { return !ItemFlags::IsEquipped(item) && !ItemFlags::IsLocked(item); };
    slots.push_back({slot->Find<UIInventoryItem>(), {slot.Get(), &Window_GiveItem_Slot::Fits}, isFree});
  }
  SetSlots(std::move(slots));
}

// Code that awaits the result continues before the things are taken.
void Window_GiveItem::Give(std::vector<Ptr<IInventoryItem>> items) {
  _completer.TrySet(Results::Success);
  for (const auto& item : items)
    InventoryExtensions::RemoveConcreteItems(Facade::Storage->CurrentCharacterStorage().Inventory, *item);
}
