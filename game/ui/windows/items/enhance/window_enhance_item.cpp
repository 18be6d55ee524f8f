/*
 * Both hosts pass their item to a bench and ask it first when the player goes back. The window
 * goes back itself only if the bench had nothing to close, while the page returns the bench's
 * answer to its caller. The window also shows the item's name and its model.
 */
#include "game/ui/windows/items/enhance/window_enhance_item.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/windows/items/enhance/enhance_bench.hpp"
#include "game/ui/windows/items/equipment/equipment_stand.hpp"

REGISTER_TYPE(Window_EnhanceItem);
REGISTER_TYPE(Window_EquipmentDetails_EnhanceItemPage);

void Window_EnhanceItem::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _itemName, Fill::Required);
  f("stand", _stand, Fill::Child);
  f("bench", _bench, Fill::Child);
}

void Window_EnhanceItem::Initialize(Ptr<IInventoryItem> item) {
  _itemName->Subscribe(item->Name());
  _stand->Show(item->Data<EquipmentData>()).Detach();
  // The move comes last because the lines above still read the item, which must not be null here.
  _bench->Initialize(std::move(item));
}

void Window_EnhanceItem::InternalBack() {
  if (!_bench->Back()) KorvaneWindow::InternalBack();
}

void Window_EquipmentDetails_EnhanceItemPage::Describe(Fields& f) {
  Window_EquipmentDetails_PageBase::Describe(f);
  f("bench", _bench, Fill::Child);
}

void Window_EquipmentDetails_EnhanceItemPage::Initialize(Ptr<IInventoryItem> item) {
  _bench->Initialize(std::move(item));
}

bool Window_EquipmentDetails_EnhanceItemPage::Back() { return _bench->Back(); }
