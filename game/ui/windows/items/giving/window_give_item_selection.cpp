/*
 * Builds one cell for each requirement, leaves the choosing to the base window, and hands the
 * result back through a completion source. AskForItems runs the whole course: create, Initialize,
 * Open, wait, then remove what was chosen from the inventory. Leaving the window yields an empty
 * selection, so nothing is removed.
 */
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(Window_GiveItemSelection);

void Window_GiveItemSelection::Describe(Fields& f) {
  GiveItemWindow::Describe(f);
  f("slots", _content, Fill::Required);
  f("slotTemplate", _slotTemplate, Fill::Required);
  f("wish", _wish, Fill::Required);
}

void Window_GiveItemSelection::OnCreated() {
  GiveItemWindow::OnCreated();
  // An empty ResultsArgs means Failure with no items. After Give it changes nothing, since the
  // first result stays.
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet({}); });
}

void Window_GiveItemSelection::Initialize(std::vector<SlotRequirement> requirements, ::Name wish) {
  _wish->Subscribe(LocString("Master", wish));
  // The template may lie among the cells, so it is spared: the clones below are made from it.
  for (Transform* cell : _content->Children())
    if (cell != &_slotTemplate->Tf()) cell->Object().Destroy();
  std::vector<Slot> slots;
  for (SlotRequirement& asked : requirements) {
    UIInventoryItem& cell = Clone(*_slotTemplate, Place::Under(*_content));
    cell.Object().SetActive(true);
    slots.push_back({&cell, std::move(asked.Filter), std::move(asked.InteractionValidation)});
  }
  SetSlots(std::move(slots));
}

void Window_GiveItemSelection::Give(std::vector<Ptr<IInventoryItem>> items) {
  _completer.TrySet({Results::Success, std::move(items)});
}

Task<std::vector<Ptr<IInventoryItem>>> AskForItems(std::vector<Window_GiveItemSelection::SlotRequirement> slots,
                                                   ::Name wish) {
  // Created without being opened, so that the slots are in place before the player sees it.
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_GiveItemSelection>);
  window->Initialize(std::move(slots), wish);
  window->Open();
  const auto given = co_await window->WaitForResult();
  for (const auto& item : given.Selection)
    InventoryExtensions::RemoveConcreteItems(Facade::Storage->CurrentCharacterStorage().Inventory, *item);
  co_return given.Selection;
}
