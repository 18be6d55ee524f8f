/*
 * Lists damaged weapons and armour and sells a full repair of the selected one. A tab or the
 * window's creation fills the list through Filter, and a change of selection shows the piece with
 * its cost. Pressing the button works the cost out again, takes payment, restores the piece and
 * refills the list. CostOf relies on what Filter has checked, so other items must not reach it.
 */
#include "game/ui/windows/items/repair/window_repair.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/bench/required_resources_row.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(Window_Repair);

void Window_Repair::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("scroll", _scroll, Fill::Child);
  f("toggles", _toggles, Fill::Child);
  f("purchase", _purchase, Fill::Required);
  f("price", _price, Fill::Required);
  f("resources", _resources, Fill::Required);
  f("selectedPresenter", _selectedPresenter, Fill::Required);
  f("order", _order, Fill::Required);
  f("noResourcesRequired", _noResourcesRequired, Fill::Required);
  f("nothingSelected", _nothingSelected, Fill::Required);
  f("purchaseSfx", _purchaseSfxRef);
  f("repairSfx", _repairSfxRef);
}

bool Window_Repair::Filter(IInventoryItem& item) {
  const auto data = item.Data<EquipmentData>();
  const bool mendable =
      data && (data->ItemCategory().Is(ItemCategory::Weapon) || data->ItemCategory().Is(ItemCategory::Armour));
  return mendable && item.Durability() && item.Durability()->Value() < 1;
}

Window_Repair::Cost Window_Repair::CostOf(const IInventoryItem& item) {
  const EquipmentData& data = *item.Data<EquipmentData>();
  // The item's data turns the present durability into the share of the full repair cost that is
  // due. Price and materials use the same share.
  const float share = data.RepairSpendingPerDurability()(item.Durability()->Value());
  Cost cost{data.RepairPrice() * share};
  // With a share of 0.4, a count of 6 becomes 2, while a count of 1 rounds to 0 and is left out.
  for (const ResourceCount& whole : data.RepairResources())
    if (const int count = RoundToInt(share * float(whole.Count)); count > 0)
      cost.Resources.push_back({whole.Resource, count});
  return cost;
}

void Window_Repair::OnCreated() {
  KorvaneWindow::OnCreated();
  _scroll->SelectedChanged.Add(this, [this](const auto&) { ShowSelected(); });
  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      // Changed is raised for the tab that goes off as well, which must not refill the list.
      if (isOn) List(tab->Category());
    });
  _purchase->Clicked.Add(this, &Window_Repair::Repair);
  List(ItemCategory::Any);
}

void Window_Repair::List(ItemCategory category) {
  _scroll->Initialize(category, &Filter).Detach();
  // Updates the order panel directly, without relying on the refill to raise SelectedChanged.
  ShowSelected();
}

void Window_Repair::ShowSelected() {
  const auto item = _scroll->SelectedItem();
  _order->SetActive(bool(item));
  _nothingSelected->SetActive(!item);
  if (!item) return;
  Cost cost = CostOf(*item);
  _selectedPresenter->Present(Make<UIInventoryItemAdapter>(item));
  _price->Present(cost.Price, true);
  // This has to come before the next line, which moves the resources out of `cost`.
  _noResourcesRequired->SetActive(cost.Resources.empty());
  _resources->Show(std::move(cost.Resources));
}

void Window_Repair::Repair() {
  const auto item = _scroll->SelectedItem();
  if (!item) return;
  ShowSelected();  // the world goes on behind the window, and the piece may have worn further
  const Cost cost = CostOf(*item);
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  // Materials are checked first, so no money is spent when they are lacking. Nothing is removed
  // from the inventory until both conditions hold.
  if (!_resources->CheckOrShake() || !hero.Wallet.TrySpendCurrencyWithSignal(cost.Price)) return;

  for (const ResourceCount& needed : cost.Resources)
    InventoryExtensions::RemoveItems(hero.Inventory, *needed.Resource, needed.Count);
  item->Durability()->RestoreToDefaultValue();
  // The mended piece no longer passes Filter, so refilling the same category drops it from the
  // list.
  List(*_scroll->ItemCategory);
  SoundManager::PlaySfx2D(_purchaseSfxRef).Detach();
  SoundManager::PlaySfx2D(_repairSfxRef).Detach();
}
