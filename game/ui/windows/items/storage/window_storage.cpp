/*
 * Lists the hero's equipment and the shared storage as two sides, and moves picked pieces from one
 * to the other. A selection on either side schedules ShowSelection, which updates the details,
 * empties the other side's selection and refreshes the fading and the apply button. The button in
 * the details calls EnterMultiSelection, which locks the other side so that all picks come from
 * one; Move then transfers them, and CancelSalvage restores the normal state. The members named
 * after salvage belong to this moving mode, and whether _salvageMode is active is the only record
 * of the mode.
 */
#include "game/ui/windows/items/storage/window_storage.hpp"

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/storage_master_transfer.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(Window_Storage);
REGISTER_TYPE(Window_Storage_Alpha);

namespace {
StorageMaster& SharedChest() { return Facade::Storage->SharedStorage->StorageMaster; }
Inventory& HerosBag() { return Facade::Storage->CurrentCharacterStorage().Inventory; }

UIInventoryScroll::Items GetStorageItemsDatabase() {
  UIInventoryScroll::Items items;
  for (InventoryItem& item : SharedChest().Query<InventoryItem>())
    items.push_back(StoreItemAsInventoryItem::GetOrCreate(&item));
  return items;
}

int RoomIn(const auto& container) { return container.TotalCapacity() - container.UsedCapacity(); }
}  // namespace

void Window_Storage::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("details", _details, Fill::Child);
  f("playerInventoryScroll", _inventory.List, Fill::Required);
  f("inventoryCanvasGroup", _inventory.Groups);
  f("storeTooltip", _inventory.Hint, Fill::Required);
  f("storageScroll", _storage.List, Fill::Required);
  f("storageCanvasGroup", _storage.Groups);
  f("getTooltip", _storage.Hint, Fill::Required);
  f("salvageMode", _salvageMode, Fill::Required);
  f("salvageApply", _salvageApply, Fill::Required);
  f("salvageCancel", _salvageCancel, Fill::Required);
  f("selectedToSalvage", _selectedToSalvage, Fill::Required);
  f("multiSelectTooltipLabel", _multiSelectTooltipLabel, Fill::Required);
  f("noSpaceTooltip", _noSpaceTooltip, Fill::Required);
  f("tooltip", _tooltip, Fill::Required);
}

// Pieces of the quest style aren't listed, so they can't be picked for storing.
bool Window_Storage::FilterInventory(IInventoryItem& item) {
  const auto equipment = item.Data<EquipmentData>();
  return equipment && equipment->StyleOverride() != Facade::ItemStylesCollection->Quest();
}

// Unlike FilterInventory, lists pieces of the quest style too: one that got in somehow must not be hidden.
bool Window_Storage::FilterStorage(IInventoryItem& item) { return bool(item.Data<EquipmentData>()); }

// Applied to the cells of both lists, so a piece that is listed can still be refused here, such as
// one that is equipped or corrupted.
bool Window_Storage::ValidateIntractability(const IInventoryItem& item) {
  return item.Data<EquipmentData>() && !ItemFlags::IsEquipped(item) && !item.IsCorrupted() &&
         !ItemFlags::IsCursed(item) && !item.HasTag(InventoryItemTags::QuestGuid);
}

void Window_Storage::OnCreated() {
  KorvaneWindow::OnCreated();
  _salvageMode->SetActive(false);
  _noSpaceTooltip->SetActive(false);
  _salvageApply->Clicked.Add(this, &Window_Storage::Move);
  _salvageCancel->Clicked.Add(this, &Window_Storage::CancelSalvage);
  _details->Shown.Add(this, [this] { _tooltip->SetActive(false); });
  _details->Hidden.Add(this, [this] { _tooltip->SetActive(true); });

  // Only the storage list is given a source here; the list of the bag keeps the one that it has.
  _storage.List->ItemsDatabase = [] { return GetStorageItemsDatabase(); };
  for (Side* side : {&_inventory, &_storage}) {
    side->List->CanDeselect = true;
    side->List->ItemInteractionValidator = [](UIInventoryItemAdapter& cell) {
      return ValidateIntractability(*cell.Item);
    };
    // Captures the pointer by value, as the loop variable is gone when the event comes. The sides
    // are members of the window, so the pointer stays valid.
    side->List->SelectedChanged.Add(this, [this, side](const auto&) { OnSelectionChanged(*side); });
  }
  // The buttons of the counters lead to more room, after which the picked piece may fit.
  for (auto* capacity : {&HerosBag().Capacity, &SharedChest().Capacity})
    capacity->ValueChanged.Add(this, [this](const auto&) { UpdateApplyButton(); });
  FillLists().Detach();
}

void Window_Storage::InternalBack() {
  if (IsPickingMany())
    CancelSalvage().Detach();
  else
    KorvaneWindow::InternalBack();
}

// One list a frame: the player would notice if the cells of both were made at once.
Task<> Window_Storage::FillLists() {
  _inventory.Fill();
  co_await Wait::NextFrame(this);
  _storage.Fill();
}

void Window_Storage::OnSelectionChanged(Side& side) {
  // Emptying the other side raises this event as well. Without the check, that side would become
  // _lastChanged and its empty selection would replace the details just shown.
  if (_skipSelection) return;
  _lastChanged = &side;
  Scheduler::Schedule(this, &Window_Storage::ShowSelection);
}

void Window_Storage::ShowSelection() {
  const Side& side = *_lastChanged;
  const auto item = side.List->SelectedItem();
  // The lambda refers to the side itself, not to _lastChanged, so its buttons still fit these
  // details after a selection elsewhere.
  _details->Initialize(item, UIItemDetails::ButtonSource{this, [this, &side] { return GetButtonsFor(side); }});
  // Only a real selection clears the other side. When a piece is deselected here, the other side
  // is left as it is.
  if (item) {
    _skipSelection = true;
    Other(side).ClearSelection();
    _skipSelection = false;
  }
  _selectedToSalvage->Subscribe(MasterText("Selected to salvage", side.List->Selection().size()));
  UpdateFade();
  UpdateApplyButton();
}

std::vector<ContextButton> Window_Storage::GetButtonsFor(const Side& side) {
  if (IsPickingMany()) return {};  // the mode's own buttons lie in their place
  auto enter = [this](Ptr<IInventoryItem>) { EnterMultiSelection(); };
  return {{ContextButtonType::Neutral, side.ButtonLabel, {this, enter}}};
}

Window_Storage::Side* Window_Storage::Source() {
  // Until the scheduled ShowSelection has run, both sides may have a selection; the bag then
  // counts as the source.
  if (_inventory.HasSelection()) return &_inventory;
  return _storage.HasSelection() ? &_storage : nullptr;
}

void Window_Storage::UpdateApplyButton() {
  const Side* source = Source();
  // The room that matters is in the destination: the storage for pieces from the bag, and the bag
  // otherwise. Without a source the number isn't used.
  const int room = source == &_inventory ? RoomIn(SharedChest()) : RoomIn(HerosBag());
  // Three pieces with room for two don't fit, so the button is disabled and the tooltip shown. The
  // cast keeps the comparison signed: against an unsigned size, a negative room would turn into a
  // huge one.
  const bool fits = source && int(source->List->Selection().size()) <= room;
  _salvageApply->SetInteractable(fits);
  _noSpaceTooltip->SetActive(source && !fits);
}

void Window_Storage::UpdateFade() {
  if (IsPickingMany()) return;
  // Dims the side without a selection while the other has one. With none at all, both return to
  // full alpha.
  for (const Side* side : {&_inventory, &_storage}) side->Fade(Source() && !side->HasSelection());
}

void Window_Storage::EnterMultiSelection() {
  UpdateApplyButton();
  const Side* source = Source();
  if (!source) return;
  Other(*source).SetTouchable(false);
  _multiSelectTooltipLabel->Subscribe(source->Hint);
  // Set before Fill, so that the list is rebuilt in the new mode, with the piece that was selected
  // handed on to it.
  source->List->SetMultiSelection(true);
  source->Fill(source->List->SelectedItem());
  ShowMode(true);
  EnterAnimations(*_salvageMode).Detach();
  WindowFocus::Offer(source->List->SelectedCell());
}

// The mode's panel lies below the details of the piece, which get shorter to make room for it.
void Window_Storage::ShowMode(bool picks) {
  // Without this check a repeated call would shift the details twice. With a height of 120, a
  // lower offset of 20 becomes 140 on entering and 20 again on leaving.
  if (IsPickingMany() == picks) return;
  _salvageMode->SetActive(picks);
  auto& about = static_cast<UiRect&>(_details->Tf());
  const float height = static_cast<UiRect&>(_salvageMode->Tf()).Length(Axis::Y);
  about.SetOffsets(about.OffsetMin() + Vec2{0, picks ? height : -height}, about.OffsetMax());
}

void Window_Storage::Move() {
  UpdateApplyButton();  // a cell may have been picked in this very frame
  if (!_salvageApply->Interactable()) return;

  std::vector<Ptr<InventoryItemEquipment>> items;
  // Source() can't be null here, because UpdateApplyButton enables the button only if there is a
  // source.
  for (auto& picked : Source()->List->Selection())
    if (const auto stored = picked->Item.As<StoreItemAsInventoryItem>())
      items.emplace_back(As<InventoryItemEquipment>(&stored->Item()));
  std::vector<Inventory*> heroes;
  for (auto& hero : Facade::Storage->CharacterStorage) heroes.push_back(&hero->Inventory);

  // Decided while the selection still exists, since Source() depends on it and CancelSalvage
  // empties it.
  const bool stores = Source() == &_inventory;
  EquipmentCollection &from = stores ? HerosBag().Equipment : SharedChest().Equipment,
                      &to = stores ? SharedChest().Equipment : HerosBag().Equipment;
  // The mode is left only if SaveDeal reports success; otherwise the selection stays as it was.
  if (SaveDeal([&] { StorageMasterTransfer::Move(items, from, to, heroes); })) CancelSalvage().Detach();
}

Task<> Window_Storage::CancelSalvage() {
  // The panel remains active during the waits below, so the button is disabled right away.
  _salvageApply->SetInteractable(false);
  for (const Side* side : {&_inventory, &_storage}) {
    side->SetTouchable(true);
    side->Fade(false);
    side->ClearSelection();
    side->List->SetMultiSelection(false);
  }
  co_await FillLists();
  co_await ExitAnimations(*_salvageMode);
  // The window may have been closed during the waits, and then its parts must not be touched.
  if (!Alive()) co_return;
  // Comes after the exit animation, which needs the panel active, and before ShowSelection: while
  // the mode is on, GetButtonsFor returns nothing and UpdateFade does nothing.
  ShowMode(false);
  ShowSelection();  // usually nothing is selected, but a gamepad's focus may have selected its cell
}

bool Window_Storage::Side::HasSelection() const { return !List->Selection().empty(); }

void Window_Storage::Side::Fill(Ptr<IInventoryItem> selected) const {
  List->Initialize(ItemCategory::Any, Filter, std::move(selected)).Detach();
}

// Empties both the single selected item and the set of picked ones, so it works in either mode.
void Window_Storage::Side::ClearSelection() const {
  List->SetSelected(nullptr);
  List->SetSelection({});
}

// Groups is an optional field; if it is empty, this and Fade have no effect.
void Window_Storage::Side::SetTouchable(bool touchable) const {
  for (auto group : Groups) {
    group->SetBlocksHits(touchable);
    group->SetInteractable(touchable);
  }
}

void Window_Storage::Side::Fade(bool isDimmed) const {
  constexpr double FadeSeconds = 0.25;
  for (auto group : Groups) {
    const auto own = group->Find<Window_Storage_Alpha>();
    const float dimmed = own ? own->Alpha : Window_Storage_Alpha::Usual;
    auto show = [group](float alpha) { group->SetAlpha(alpha); };
    // An earlier fade of this group has to stop first, or two tweens would set its alpha in turn.
    // The new one starts at the current alpha, so a fade reversed at 0.7 goes from there to 1
    // without a jump.
    Tweens::KillAll(group.Get());
    Tweens::Value(group.Get(), group->Alpha(), isDimmed ? dimmed : 1.f, FadeSeconds, show).On(Clock::Unscaled);
  }
}
