/*
 * Shows the first waiting items on a fixed set of cards and the number of the others on a button,
 * and forwards clicks to its owner. Show is meant to be called again and again, and its result
 * tells the owner when to lay out anew.
 */
#include "game/ui/windows/quick_menu/ui_quick_menu_strip.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIQuickMenuStrip);

void UIQuickMenuStrip::Describe(Fields& f) {
  f("cards", _cards, Fill::Child);
  f("more", _more, Fill::Required);
  f("moreLabel", _moreLabel, Fill::Required);
  f("icons", _icons);
}

void UIQuickMenuStrip::OnCreated() {
  for (auto card : _cards)
    card->Clicked.Add(this, [this](const QuickMenuWaitingItem& item) { ItemClicked.RaiseGuarded(item); });
  _more->Clicked.Add(this, [this] { MoreClicked.RaiseGuarded(); });
  _moreLabel->Subscribe(LocString("Master", "quick-menu-more", _moreCount));
}

bool UIQuickMenuStrip::Show(const std::vector<QuickMenuWaitingItem>& items) {
  const int shown = QuickMenuWaiting::ShownCount(int(items.size()));
  const int hidden = QuickMenuWaiting::MoreCount(int(items.size()));
  for (size_t i = 0; i < _cards.size(); ++i) {
    // A card is bound before it is activated, so it doesn't appear with its previous item.
    if (int(i) < shown) _cards[i]->Bind(items[i], _icons.For(items[i].Kind));
    _cards[i]->Object().SetActive(int(i) < shown);
  }
  _moreCount = hidden;
  _more->Object().SetActive(hidden > 0);
  Object().SetActive(shown > 0);

  // Only the visible shape counts. Going from 5 items to 6 changes the label from 2 to 3 but
  // returns false, while going from 3 to 4 brings up the button and returns true. The initial -1
  // makes the first call return true.
  const bool changed = shown != _shown || (hidden > 0) != (_hidden > 0);
  _shown = shown;
  _hidden = hidden;
  return changed;
}
