#include "game/ui/windows/items/inventory/window_inventory_popup.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Window_InventoryPopup);
