/*
 * Binds one item at a time to a reusable cell. Present lets go of the previous item, attaches
 * redraw handlers to the properties of the new one, and then draws the cell once; later changes
 * redraw only the part concerned. Detach ends the binding, and a list can call Present again at
 * any time without it. As an alert source, the cell reports whether its item is still unseen.
 */
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/items/details/ui_item_elements.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"

REGISTER_TYPE(UIInventoryItem);

static constexpr float ShakeSeconds = 0.5f, ShakeDistance = 20, ShakeDegrees = 15;

void UIInventoryItem::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("content", _content);
  f("icon", _icon, Fill::Required);
  f("background", _background);
  f("gradient", _gradient);
  f("empty", _empty);
  f("elements", _elements);
  f("selection", _selection);
  f("multiSelection", _multiSelection);
  f("selectedCount", _selectedCount);
  f("multiSelectedCheckMark", _multiSelectedCheckMark);
  f("multiSelectionDeselect", _multiSelectionDeselect);
  f("equipped", _equipped, Fill::Required);
  f("locked", _locked);
  f("countLabel", _countLabel, Fill::Required);
  f("nameLabel", _nameLabel);
  f("levelHolder", _levelHolder);
  f("levelLabel", _levelLabel);
  f("levelLabelExtended", _levelLabelExtended);
  f("ascendingStars", _ascendingStars);
  f("rarityStars", _rarityStars);
  f("durabilityHolder", _durabilityHolder);
  f("durabilitySlider", _durabilitySlider);
  f("durabilityLabel", _durabilityLabel);
  f("corruptedOverlay", _corruptedOverlay);
  f("merchantOrderOverlay", _merchantOrderOverlay);
  f("craftingSchemaTemplate", _craftingSchemaTemplate);
  f("additionalIcons", _additionalIcons);
}

void UIInventoryItem::OnCreated() {
  _button->Clicked.Add(this, &UIInventoryItem::Click);
  if (_multiSelectionDeselect)
    _multiSelectionDeselect->Clicked.Add(this, [this] { _clickedDeselect({this, _adapter}); });
}

void UIInventoryItem::Click() {
  if (_clicked)
    _clicked({this, _adapter});
  else if (Item())
    Window_ItemDetails::Show(Item()).Detach();
}

void UIInventoryItem::Present(Ptr<UIInventoryItemAdapter> adapter, ClickHandler clicked, ClickHandler clickedDeselect) {
  // Must run before the new values are stored, since it clears the same members. The adapter was
  // taken by value, so presenting the cell's own current adapter again survives this.
  Detach();
  _adapter = std::move(adapter);
  _clicked = std::move(clicked);
  _clickedDeselect = std::move(clickedDeselect);
  // Raised even without an adapter, because Count may have just dropped from 1 to 0. It comes
  // after the assignment, so that listeners count the new item.
  TellUpdated();
  if (_adapter) {
    Follow(&_adapter->IsInteractable, _interactableChanged);
    Follow(&_adapter->MultiSelectionEnabled, _selectionChanged);
    Follow(&_adapter->IsSelected, _selectionChanged);
  }
  // An item returns null for a property that it doesn't have, and Follow skips it.
  if (const auto item = Item()) {
    Follow(Seen(), _seenChanged);
    Follow(item->Count(), _countChanged);
    // Two drawings depend on the selected count, so it is watched twice, with different handlers.
    Follow(item->SelectedCount(), _countChanged);
    Follow(item->SelectedCount(), _selectionChanged);
    Follow(item->IsEquipped(), _marksChanged);
    Follow(item->IsLockedInTheInventory(), _marksChanged);
    Follow(item->Corruption(), _marksChanged);
    Follow(item->IsCursed(), _marksChanged);
    Follow(item->Level(), _levelChanged);
    Follow(item->AscendingLevel(), _levelChanged);
    Follow(item->Durability(), _durabilityChanged);
  }
  Guarded(this, [&] {
    ShowInteractable();
    if (_elements) {
      if (Item())
        _elements->Show(_adapter->Elements());
      else
        _elements->Hide();
    }
    if (Item())
      PresentItem();
    else
      PresentEmpty();
  });
}

void UIInventoryItem::Detach() {
  ++_presentItemVersion;
  // Comes before the adapter is let go, as the adapter's own flags are among the watched
  // properties.
  Unsubscribe();
  _adapter = nullptr;
  _clicked = nullptr;
  _clickedDeselect = nullptr;
}

// Turns a draw method into a listener. The changed property is dropped, as these methods take no
// argument.
UIInventoryItem::Redraw UIInventoryItem::Calling(void (UIInventoryItem::*draw)()) {
  return {this, [this, draw](IObservableProperty<>&) { (this->*draw)(); }};
}

// A property allocates a list for its first listener. So that scrolling allocates nothing, the emptied lists of the
// last item are moved to the next one.
void UIInventoryItem::Follow(Ref<IObservableProperty<>> property, const Redraw& handler) {
  if (!property) return;
  // Only an empty list may be replaced; in any other the listeners of someone else would be lost.
  // With 8 spare lists and 3 properties without listeners, 3 lists are lent and 5 wait for a later
  // item.
  if (property->ValueChanged.IsEmpty() && !_spareListeners.empty()) {
    property->ValueChanged = std::move(_spareListeners.back());
    _spareListeners.pop_back();
  }
  property->ValueChanged.Add(handler);
  // Keeps the handler's address, not a copy, so the handler must outlive the watch. The callers
  // pass members of the cell; a temporary would leave a dangling pointer.
  _watches.push_back({property, &handler});
}

void UIInventoryItem::Unsubscribe() {
  for (auto& [property, handler] : _watches) {
    // Follow stores no null, so a null here is a property that has gone since, with nothing left
    // to remove.
    if (!property) continue;
    property->ValueChanged.Remove(*handler);
    // A list with other listeners stays with its property. The selected count, watched twice,
    // therefore gives up its list only at the second of its watches.
    if (property->ValueChanged.IsEmpty()) _spareListeners.push_back(std::exchange(property->ValueChanged, {}));
  }
  _watches.clear();
}

// Three watched properties lead here, and the drawing is left to the scheduler instead of running
// inside each change.
void UIInventoryItem::ScheduleSelection() { Scheduler::Schedule(this, &UIInventoryItem::ShowSelection); }

void UIInventoryItem::TellUpdated() { Updated.RaiseGuarded(); }

Ref<ItemStyle> UIInventoryItem::ItemStyle() const { return Item() ? Item()->ItemStyle() : nullptr; }

// Only stored items and money with an account have such a flag. For anything else the result is
// null, which Count treats as seen.
Ref<IObservableProperty<bool>> UIInventoryItem::Seen() const {
  const auto item = Item();
  if (auto* stored = As<StoreItemAsInventoryItem>(item.Get())) return &stored->Item().Seen;
  auto* money = As<CurrencyAsInventoryItem>(item.Get());
  return money && money->CurrencyAccount() ? &money->CurrencyAccount()->Seen : nullptr;
}

int UIInventoryItem::Count() const {
  const auto seen = Seen();
  return seen && !seen->Value() ? 1 : 0;
}

void UIInventoryItem::Shake() {
  // Finishes a shake that is still running, because the new one reads its start from the content;
  // a position in mid-shake would be taken for the resting place.
  _shake.Complete();
  if (!_content) return;
  const Tween slide = Tweens::Shake(
      this, [this] { return _content->AnchoredPosition(); }, Vec2{ShakeDistance, ShakeDistance}, ShakeSeconds,
      [this](Vec2 at) { _content->SetAnchoredPosition(at); });
  const Tween tilt = Tweens::Shake(
      this, [] { return 0.f; }, ShakeDegrees, ShakeSeconds,
      [this](float degrees) { _content->SetLocalRotation(Quat::Euler(0, 0, degrees)); });
  // Join runs the tilt alongside the slide, so the whole takes 0.5 seconds, not 1. The unscaled
  // clock keeps it moving while game time is slowed or stopped.
  _shake = Sequence(this).Append(slide).Join(tilt).On(Clock::Unscaled);
}
