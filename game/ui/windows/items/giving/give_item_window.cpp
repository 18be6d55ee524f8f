#include "game/ui/windows/items/giving/give_item_window.hpp"

#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/item_flags.hpp"

namespace {
constexpr float DimmedAlpha = 0.5f;

// The first item of the list is selected at once, and a hasty player gives it away. So what the hero got for a quest
// comes first, and what is locked or meant for a merchant comes last.
int RankForGiving(const IInventoryItem& item) {
  if (IsPromised(item)) return 0;
  return ItemFlags::IsLocked(item) || IsForErrand(item) ? 2 : 1;
}
}  // namespace

void GiveItemWindow::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("selectionOverlay", _selectionOverlay, Fill::Child);
  f("confirm", _confirm, Fill::Required);
}

void GiveItemWindow::OnCreated() {
  KorvaneWindow::OnCreated();
  _selectionOverlay->Chosen.Add(this, &GiveItemWindow::Put);
  _selectionOverlay->Hidden.Add(this, [this] { Select(std::nullopt); });
  _confirm->Clicked.Add(this, &GiveItemWindow::Confirm);
}

void GiveItemWindow::InternalBack() {
  if (!_selectionOverlay->Back()) KorvaneWindow::InternalBack();
}

void GiveItemWindow::SetSlots(std::vector<Slot> slots) {
  _slots = std::move(slots);
  for (size_t i = 0; i < _slots.size(); ++i) Present(i);
}

// Marks the full slots and the one that is being filled. While one is being filled, the others are dimmed.
void GiveItemWindow::Select(std::optional<size_t> slot) {
  _selectedSlot = slot;
  for (size_t i = 0; i < _slots.size(); ++i) {
    _slots[i].Cell->IsSelected() = i == slot || _slots[i].Item;
    _slots[i].Cell->Find<UiGroup>()->SetAlpha(slot && i != slot ? DimmedAlpha : 1);
  }
}

void GiveItemWindow::Present(size_t slot) {
  const Slot& shown = _slots[slot];
  const auto adapter = Make<UIInventoryItemAdapter>(shown.Item);
  adapter->MultiSelectionEnabled = bool(shown.Item);
  adapter->IsSelected = bool(shown.Item);
  auto empty = [this, slot](const auto&) {
    _slots[slot].Item = nullptr;
    Present(slot);
  };
  shown.Cell->Present(adapter, {this, [this, slot](const auto&) { ListItemsFor(slot); }}, {this, empty});
}

// Things without a definition, such as money, can't be given, so the filters needn't expect them.
void GiveItemWindow::ListItemsFor(size_t slot) {
  auto isListed = [filter = _slots[slot].Lists](IInventoryItem& item) {
    return item.Data() && (!filter || filter(item));
  };
  Select(slot);
  _selectionOverlay->Show({.Lists = {this, isListed},
                           .Accepts = _slots[slot].Accepts,
                           .InSlot = _slots[slot].Item,
                           .Rank = &RankForGiving,
                           .TakeOutLabel = "Deselect"});
}

void GiveItemWindow::Put(Ptr<IInventoryItem> item) {
  if (!_selectedSlot) return;
  _slots[*_selectedSlot].Item = StoreItemAsInventoryItem::OneOf(item);
  Present(*_selectedSlot);
}

void GiveItemWindow::Confirm() {
  std::vector<Ptr<IInventoryItem>> items;
  for (const Slot& slot : _slots)
    if (slot.Item && slot.Item->Data()) items.push_back(slot.Item);
  if (items.size() < _slots.size()) {
    SoundManager::PlaySfx2D(std::string("sfx-locked-ui")).Detach();
    return;
  }
  Give(std::move(items));
  Close();
}
