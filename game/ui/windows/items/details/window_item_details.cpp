/*
 * Opens a window for one item and hands the item on to its details panel. Show waits for the
 * window to open before it initializes it, and doesn't wait for it to close.
 */
#include "game/ui/windows/items/details/window_item_details.hpp"

#include "engine/data/types.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"

REGISTER_TYPE(Window_ItemDetails);

Task<> Window_ItemDetails::Show(Ptr<IInventoryItem> inventoryItem) {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_ItemDetails>);
  window->Initialize(inventoryItem);
}

void Window_ItemDetails::Initialize(Ptr<IInventoryItem> inventoryItem) {
  _detailsPanel->Initialize(std::move(inventoryItem));
}

void Window_ItemDetails::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("detailsPanel", _detailsPanel, Fill::Child);
}
