/*
 * Shows one waiting item on a button with an icon, a title and a second line, and passes the bound
 * item on when the button is clicked. Bind can be called again to reuse the card for another item.
 */
#include "game/ui/windows/quick_menu/ui_quick_menu_card.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIQuickMenuCard);

Ptr<Sprite> QuickMenuWaitingIcons::For(QuickMenuWaitingKind kind) const {
  const auto found = std::ranges::find(Entries, kind, &Entry::Kind);
  return found == Entries.end() ? nullptr : found->Icon;
}

void UIQuickMenuCard::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("icon", _icon, Fill::Required);
  f("title", _title, Fill::Required);
  f("subtitle", _subtitle, Fill::Required);
  f("showDetails", _showDetails);
}

void UIQuickMenuCard::OnCreated() {
  _button->Clicked.Add(this, [this] {
    // Before the first Bind there is no item, and a click does nothing.
    if (_item) Clicked.RaiseGuarded(*_item);
  });
}

void UIQuickMenuCard::Bind(QuickMenuWaitingItem item, Ptr<Sprite> icon) {
  _icon->SetEnabled(bool(icon));
  _icon->Show(std::move(icon));
  _title->Subscribe(item.Title);
  _subtitle->Subscribe(_showDetails && item.Details.IsSet() ? item.Details : item.Subtitle);
  // The move comes last because the labels above still read from the item.
  _item = std::move(item);
}
