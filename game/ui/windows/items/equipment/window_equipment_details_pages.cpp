#include "game/ui/windows/items/equipment/window_equipment_details_pages.hpp"

#include "engine/data/types.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/repair/window_repair_hammer.hpp"

REGISTER_TYPE(Window_EquipmentDetails_PageBase);
REGISTER_TYPE(Window_EquipmentDetails_RepairHammerPage);

void Window_EquipmentDetails_PageBase::Describe(Fields& f) {
  f("mainDetails", _mainDetails);
  f("appliesToRings", AppliesToRings);
}

void Window_EquipmentDetails_PageBase::Initialize(Ptr<IInventoryItem> item) {
  _item = std::move(item);
  if (_mainDetails) _mainDetails->Initialize(_item);
}

void Window_EquipmentDetails_PageBase::OnEnabled() {
  if (_mainDetails) _mainDetails->Initialize(_item);
}

void Window_EquipmentDetails_RepairHammerPage::Describe(Fields& f) {
  Window_EquipmentDetails_PageBase::Describe(f);
  f("actualWindow", _actualWindow, Fill::Child);
}

void Window_EquipmentDetails_RepairHammerPage::Initialize(Ptr<IInventoryItem> item) {
  Window_EquipmentDetails_PageBase::Initialize(item);
  _actualWindow->InitializeWithBestHammer(item);
}

bool Window_EquipmentDetails_RepairHammerPage::Back() {
  if (!_actualWindow->SelectHammerOverlay().ActiveSelf()) return false;
  _actualWindow->Back();
  return true;
}
