#include "game/ui/windows/items/giving/window_give_item_selection.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(Window_GiveItemSelection);

void Window_GiveItemSelection::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("selectionOverlay", _selectionOverlay, Fill::Required);
  f("confirm", _confirm, Fill::Required);
  f("content", _content, Fill::Required);
  f("slotTemplate", _slotTemplate, Fill::Required);
}

void Window_GiveItemSelection::Initialize(std::span<const SlotRequirement> slots) {
  while (!_content->Children().empty()) _content->Children().back()->Object().DestroyNow();
  _allSlots.clear();
  for (const SlotRequirement& requirement : slots) {
    UIInventoryItem& cell = Clone(*_slotTemplate, Place::Under(*_content));
    cell.Object().SetActive(true);
    _allSlots.push_back({&cell, requirement});
    Put(cell, nullptr);
  }
}

void Window_GiveItemSelection::OnCreated() {
  KorvaneWindow::OnCreated();
  _confirm->Clicked.Add(this, &Window_GiveItemSelection::Confirm);
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet({}); });
  _selectionOverlay->Hidden.Add(this, [this] { SetSelectedSlot(nullptr); });
  _selectionOverlay->Chosen.Add(this, [this](const Ptr<IInventoryItem>& item) {
    if (_selectedSlot) Put(*_selectedSlot, item);
  });
}

// A filled cell shows its cross, by which it is emptied.
void Window_GiveItemSelection::Put(UIInventoryItem& cell, Ptr<IInventoryItem> item) {
  const auto adapter = Make<UIInventoryItemAdapter>(item);
  cell.Present(adapter, {this, &Window_GiveItemSelection::SlotClicked},
               {this, &Window_GiveItemSelection::DeselectClicked});
  adapter->IsSelected = bool(item);
  adapter->MultiSelectionEnabled = bool(item);
}

void Window_GiveItemSelection::SlotClicked(const ClickedArgs& click) {
  const auto slot = std::ranges::find_if(_allSlots, [&](const Slot& one) { return one.Cell.Id() == click.Presenter.Id(); });
  if (slot == _allSlots.end()) return;
  SetSelectedSlot(slot->Cell);
  _selectionOverlay->Show({.Lists = slot->Requirement.Filter,
                           .Accepts = slot->Requirement.InteractionValidation,
                           .InSlot = slot->Cell->Item()});
}

void Window_GiveItemSelection::DeselectClicked(const ClickedArgs& click) {
  if (const auto cell = click.Presenter.As<UIInventoryItem>()) Put(*cell, nullptr);
}

void Window_GiveItemSelection::SetSelectedSlot(Ref<UIInventoryItem> cell) {
  _selectedSlot = cell;
  for (const Slot& slot : _allSlots) slot.Cell->IsSelected() = slot.Cell == cell || slot.Cell->Item();
}

void Window_GiveItemSelection::Confirm() {
  ResultsArgs answer{.Result = Result::Success};
  for (const Slot& slot : _allSlots) answer.Selection.push_back(slot.Cell->Item());
  const bool isFilled = std::ranges::all_of(answer.Selection, [](auto& item) { return item && item->template Data<ItemData>(); });
  if (isFilled) {
    _completer.TrySet(std::move(answer));
    Close();
  } else {
    SoundManager::PlaySfx2D(std::string("sfx-locked-ui")).Detach();
  }
}

void Window_GiveItemSelection::InternalBack() {
  if (!_selectionOverlay->Back()) KorvaneWindow::InternalBack();
}
