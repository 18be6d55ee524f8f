// What is selected in a list of items, and how clicks change that.
#include <algorithm>

#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

using Adapter = UIInventoryScroll::Adapter;

std::vector<Adapter>::const_iterator UIInventoryScroll::FindInSelection(const UIInventoryItemAdapter& adapter) const {
  return std::ranges::find_if(_selection, [&](auto& selected) { return selected->Equals(adapter); });
}

void UIInventoryScroll::Mark(UIInventoryItemAdapter& adapter, bool selected) const {
  adapter.MultiSelectionEnabled = _multiSelection;
  adapter.IsSelected = selected;
}

void UIInventoryScroll::TellSelection() {
  UpdateIntractability();
  SelectedChanged.Raise(_selected);
}

bool UIInventoryScroll::AddToSelection(Adapter adapter) {
  if (FindInSelection(*adapter) != _selection.end()) return false;
  _selection.push_back(adapter);
  Mark(*adapter, true);
  TellSelection();
  return true;
}

bool UIInventoryScroll::RemoveFromSelection(Adapter adapter) {
  const auto found = FindInSelection(*adapter);
  if (found == _selection.end()) return false;
  Mark(**found, false), Mark(*adapter, false);  // after a refresh these may be two adapters of one item
  _selection.erase(found);
  TellSelection();
  return true;
}

void UIInventoryScroll::SetSelected(Adapter adapter) {
  const bool removed = _selected && !_multiSelection && RemoveFromSelection(_selected);
  _selected = adapter;
  const bool added = adapter && AddToSelection(adapter);
  if (removed || added) SelectedChanged.Raise(_selected);
}

void UIInventoryScroll::SetSelection(std::vector<Adapter> adapters) {
  if (adapters.empty() && _selection.empty()) return;
  for (auto& adapter : _selection) Mark(*adapter, false);
  _selection = std::move(adapters);
  for (auto& adapter : _selection) Mark(*adapter, true);
  TellSelection();
}

void UIInventoryScroll::SetMultiSelection(bool many) {
  if (std::exchange(_multiSelection, many) == many || many) return;
  SetSelection(_selected ? std::vector{_selected} : std::vector<Adapter>());
}

void UIInventoryScroll::OnCellClicked(const ClickedArgs& click) {
  const Adapter adapter = click.Adapter;
  const auto picked = adapter->Item->SelectedCount(), count = adapter->Item->Count();
  const bool counts = picked && count, hasMore = counts && picked->Value() < count->Value();
  if (!_multiSelection || FindInSelection(*adapter) == _selection.end()) {
    SetSelected(adapter);
    if (hasMore) *picked = 1;
  } else if (hasMore) {
    *picked += 1;
  } else if (!counts) {
    RemoveFromSelection(adapter);
  }
  Clicked.Raise(adapter);
}

void UIInventoryScroll::OnCellDeselected(const ClickedArgs& click) {
  if (const auto picked = click.Adapter->Item->SelectedCount()) picked->RestoreToDefaultValue();
  RemoveFromSelection(click.Adapter);
}
