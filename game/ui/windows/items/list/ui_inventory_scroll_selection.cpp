// What is selected in a list of items, and how clicks change that.
#include <algorithm>
#include <unordered_map>

#include "engine/ui/ui_events.hpp"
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
  Mark(**found, false);
  Mark(*adapter, false);  // after a refresh these may be two adapters of one item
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

void UIInventoryScroll::SelectAfterRefresh(const Ptr<IInventoryItem>& wanted) {
  if (wanted) {
    const auto found = std::ranges::find(
        _items, wanted->Guid(), [](auto& adapter) -> auto& { return adapter->Guid(); });
    SetSelected(found != _items.end() ? *found : nullptr);
  }
  if (_selected || CanDeselect) return;
  const auto first = std::ranges::find_if(_items, [](auto& adapter) { return adapter->IsInteractable.Value(); });
  if (first != _items.end()) SetSelected(*first);
}

// Drops items from the selection that have left the list. With SupportsSelectCount, a stack gets a new view at each
// refresh, which takes over how many of its units were picked.
void UIInventoryScroll::RenewSelection(const std::vector<Adapter>& listedBefore) {
  if (_selection.empty()) return;
  std::unordered_map<std::string_view, Adapter> successors;  // only for look-ups
  for (auto& adapter : listedBefore) successors[adapter->Guid()] = nullptr;
  for (auto& adapter : _items) successors[adapter->Guid()] = adapter;

  std::vector<Adapter> renewed;
  for (auto& old : _selection) {
    const auto found = successors.find(old->Guid());
    const Adapter now = found != successors.end() ? found->second : old;  // if not listed: picked in another category
    if (!now) continue;
    const auto picked = now->Item->SelectedCount(), count = now->Item->Count();
    if (picked && count && old->Item->SelectedCount())
      *picked = std::min(old->Item->SelectedCount()->Value(), count->Value());
    renewed.push_back(now);
  }
  SetSelection(std::move(renewed));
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
    if (counts) *picked = 1;  // even if all of it was picked before, and deselected
  } else if (hasMore) {
    *picked += 1;
  } else if (const auto* events = UiEvents::Current(); !counts || (events && events->ShowsFocus())) {
    OnCellDeselected(click);  // a mouse or finger deselects a stack with the button on its cell instead
  }
  Clicked.Raise(adapter);
}

void UIInventoryScroll::OnCellDeselected(const ClickedArgs& click) {
  if (const auto picked = click.Adapter->Item->SelectedCount()) picked->RestoreToDefaultValue();
  RemoveFromSelection(click.Adapter);
}
