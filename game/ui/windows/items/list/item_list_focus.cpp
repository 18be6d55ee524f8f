#include "game/ui/windows/items/list/item_list_focus.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(ItemListFocus);

static SceneObject* ShownFocus() {
  const UiEvents* events = UiEvents::Current();
  return events && events->ShowsFocus() ? events->Selected() : nullptr;
}

void ItemListFocus::Describe(Fields& f) {
  f("list", _list, Fill::Self);
  f("details", _details);
  f("action", _action);
}

void ItemListFocus::OnCreated() {
  _window = FindAbove<WindowBase>(true);  // it may lie outside of the list's template
  _list->Clicked.Add(this, [this](const UIInventoryScroll::Adapter&) { GoToButtons(); });
  _list->FollowedInventory.Add(this, &ItemListFocus::FollowItem);
  if (_action) _list->SelectedChanged.Add(this, [this](const auto&) { WindowFocus::Renew(_action); });
}

void ItemListFocus::OnLateFrame() {
  if (!WindowFocus::CanHaveFocus(_window->Focus)) {
    SceneObject* place = RestingPlace();
    _waitsOnTab = !place;
    _window->Focus = place ? place : OpenTab();
  }
  SceneObject* focus = ShownFocus();
  if (_window->Focus && !_window->Focus->Find<UiToggle>()) _waitsOnTab = false;  // the player has moved on
  if (SceneObject* place = _waitsOnTab ? RestingPlace() : nullptr) {
    _window->Focus = place;  // even while something else lies over the window
    if (focus && focus->Tf().IsUnder(_window->Tf())) UiEvents::Current()->Select(place);
    return;
  }
  const bool isOnCell = focus && focus->Tf().IsUnder(Tf()) && focus->Find<IInventoryItemPresenter>();
  if (isOnCell && !WindowFocus::CanHaveFocus(focus)) {  // the cell can't be picked any more
    UiEvents::Current()->Select(RestingPlace());
    return;
  }
  if (isOnCell && !_list->MultiSelection()) JoinSelection(*focus);
  _lastCell = isOnCell ? ShownFocus() : nullptr;
  _lastItem = _lastCell ? _lastCell->Find<IInventoryItemPresenter>()->ItemAdapter() : nullptr;
}

// After a refresh the focused cell may show another item, but the next press means the one that the player saw there:
// the focus moves with that item. While one item is selected at a time, the focus follows the selection anyway.
void ItemListFocus::FollowItem() {
  if (!_lastItem || !_list->MultiSelection() || ShownFocus() != _lastCell.Get()) return;
  const auto same = std::ranges::find_if(_list->CurrentItems(), [&](auto& item) { return item->Equals(*_lastItem); });
  SceneObject* cell = same != _list->CurrentItems().end() ? UIInventoryScroll::CellOf(*same) : nullptr;
  if (cell) UiEvents::Current()->Select(cell);
}

void ItemListFocus::JoinSelection(SceneObject& focusedCell) {
  SceneObject* selectedCell = _list->SelectedCell();
  if (selectedCell == &focusedCell) return;
  const bool movedWithin = _lastCell && _lastCell != &focusedCell;
  if (movedWithin || !selectedCell)
    _list->SetSelected(focusedCell.Find<IInventoryItemPresenter>()->ItemAdapter());
  else
    UiEvents::Current()->Select(selectedCell);
}

void ItemListFocus::GoToButtons() {
  if (!ShownFocus() || _list->MultiSelection()) return;
  if (SceneObject* button = _details ? _details->LastButton() : _action.Get()) WindowFocus::Offer(button);
}

bool ItemListFocus::StepBack() {
  const SceneObject* focus = ShownFocus();
  SceneObject* cell = _list->SelectedCell();
  const bool isOnButton = focus && (focus == _action.Get() || (_details && focus->Tf().IsUnder(_details->Tf())));
  if (!isOnButton || !WindowFocus::CanHaveFocus(cell)) return false;
  UiEvents::Current()->Select(cell);
  return true;
}

// Once the list is empty, the focus goes to the tab that is on, and not to whatever lies nearest to the last item.
SceneObject* ItemListFocus::OpenTab() const {
  SceneObject* open = nullptr;
  _window->Object().Walk([&](SceneObject& object) {  // FindAllBelow would allocate, and this may run in each frame
    const auto tab = open ? nullptr : object.Find<UiToggle>();
    if (tab && tab->Group() && tab->IsOn() && WindowFocus::CanHaveFocus(&object)) open = &object;
  });
  return open;
}

SceneObject* ItemListFocus::RestingPlace() const {
  if (SceneObject* selected = _list->SelectedCell()) return selected;
  for (auto& adapter : _list->CurrentItems())
    if (SceneObject* cell = UIInventoryScroll::CellOf(adapter); cell && adapter->IsInteractable.Value()) return cell;
  return nullptr;
}
