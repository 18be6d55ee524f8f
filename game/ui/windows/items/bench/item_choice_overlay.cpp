/*
 * Lets the player pick an item for a slot from a filtered list. Show stores the request, from
 * which the list, the tabs and the button's label are then set up. Each change of the selection
 * refills the details with a single button, and pressing that reports the choice and hides the
 * overlay.
 */
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"

REGISTER_TYPE(ItemChoiceOverlay);

void ItemChoiceOverlay::Describe(Fields& f) {
  PageOverlay::Describe(f);
  f("choices", _choices, Fill::Required);
  f("details", _details, Fill::Child);
  f("toggles", _toggles);
}

void ItemChoiceOverlay::OnCreated() {
  PageOverlay::OnCreated();
  // Reads _request at each call, so one registration serves later requests too. An empty Accepts
  // lets everything be picked.
  auto accepts = [this](UIInventoryItemAdapter& cell) { return !_request.Accepts || _request.Accepts(*cell.Item); };
  _choices->ItemInteractionValidator = {this, accepts};
  _choices->NonInteractableLast = true;
  _choices->SelectedChanged.Add(this, [this](const auto&) { Offer(); });
  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      if (isOn) _choices->Initialize(tab->Category(), _request.Lists).Detach();
    });
}

void ItemChoiceOverlay::Show(Request request) {
  _request = std::move(request);
  Reveal();
  _choices->Rank = _request.Rank;
  ShowTabs();
  // Comes after ShowTabs, where switching on the tab for all can itself initialise the list, but
  // without the slot's item. This call passes InSlot.
  _choices->Initialize(ItemCategory::Any, _request.Lists, _request.InSlot).Detach();
  // With nothing selected there may be no SelectedChanged, so the details are also filled here.
  Offer();
  WindowFocus::Offer(_choices->SelectedCell() ? _choices->SelectedCell() : &CancelButton());
}

void ItemChoiceOverlay::ShowTabs() {
  for (auto tab : _toggles) {
    const bool isForAll = tab->Category() == ItemCategory::Any;
    if (isForAll) tab->Toggle().SetOn(true);
    tab->Object().SetActive(isForAll || (_request.HasTab && _request.HasTab(tab->Category())));
  }
}

void ItemChoiceOverlay::Offer() {
  const auto item = _choices->SelectedItem();
  ContextButton button{ContextButtonType::Neutral, _request.ChooseLabel, {this, &ItemChoiceOverlay::Choose}};
  // The item already in the slot gets the other button, which chooses null instead of the item.
  if (item && _request.InSlot && item->Guid() == _request.InSlot->Guid())
    button = {
        ContextButtonType::Neutral, _request.TakeOutLabel, {this, [this](Ptr<IInventoryItem>) { Choose(nullptr); }}};
  _details->Initialize(item, std::vector{button});
}

void ItemChoiceOverlay::Choose(Ptr<IInventoryItem> item) {
  Chosen.Raise(item);
  Hide().Detach();
}
