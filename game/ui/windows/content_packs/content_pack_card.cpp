/*
 * Turns a ContentPackPage into the state of the card's widgets. Show applies the texts and icon
 * and ends in ShowButtons, which picks one of two groups of buttons. The text and value of the bar
 * aren't part of the page: BindBar and ShowBar set them, so the bar can move without another Show.
 * OnCreated has to run before the first Show, because it reads the card's normal height.
 */
#include "game/ui/windows/content_packs/content_pack_card.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

REGISTER_TYPE(ContentPackCard);

// An unset text isn't subscribed, so the hidden label keeps its previous one until a set text
// replaces it.
static void Say(UILocalizedLabel& label, const LocString& text) {
  label.Object().SetActive(text.IsSet());
  if (text.IsSet()) label.Subscribe(text);
}

// Show overwrites the height with _progressHeight for a low card, so the designed height is kept
// here to go back to.
void ContentPackCard::OnCreated() { _height = _card->Length(Axis::Y); }

void ContentPackCard::Show(const ContentPackPage& page) {
  _card->SetLength(Axis::Y, page.Card == ContentPackPage::Shape::Low ? _progressHeight : _height);
  Say(*_heading, page.Title);
  const auto* icon = _icons.Find(page.Icon);
  // A page without an icon, or with a name that _icons doesn't contain, hides the image.
  _titleIcon->Object().SetActive(icon);
  if (icon) _titleIcon->Show(*icon);

  Say(*_place, page.Place);
  Say(*_message, page.Message);
  _bar->Object().SetActive(page.HasBar);
  Say(*_note, page.Note);
  _space->SetActive(page.Space.has_value());
  if (page.Space) {
    Say(*_spaceNeeded, page.Space->Needed);
    Say(*_spaceFree, page.Space->Free);
  }
  Say(*_code, page.Code);
  Say(*_size, page.Size);
  ShowButtons(page);
}

void ContentPackCard::ShowButtons(const ContentPackPage& page) {
  _doorButtons->SetActive(page.Ways.has_value());
  _buttons->SetActive(!page.Ways);
  // With Ways set, _buttons is off as a whole, so its buttons keep their old state. The next page
  // without Ways sets each of them again.
  if (page.Ways) {
    Say(*_thisOnlyTitle, page.Ways->ThisOnly);
    Say(*_thisOnlySize, page.Ways->ThisOnlySize);
    Say(*_everythingSize, page.Ways->EverythingSize);
    _everything->Object().SetActive(page.Ways->IsThereMore);
    return;
  }
  _cancel->Object().SetActive(page.Cancel.IsSet());
  Say(*_cancelText, page.Cancel);
  _secondary->Object().SetActive(page.Secondary.IsSet());
  Say(*_secondaryText, page.Secondary);

  const auto& [title, size] = page.Primary;
  _primary->Object().SetActive(title.IsSet());
  _primaryTwoLines->SetActive(size.IsSet());
  // With a size, the title moves to the two-line layout and _primaryText is hidden by an unset
  // text. Without one, _primaryText shows the title and _primaryTwoLines is off.
  Say(*_primaryText, size.IsSet() ? LocString() : title);
  Say(*_primaryTitle, title);
  Say(*_primarySize, size);
}

SceneObject* ContentPackCard::FirstButton() const {
  // The order is the priority. ActiveInTree also takes the parents into account, which matters for
  // _thisOnly: ShowButtons switches its group, not the button itself.
  for (auto button : {_thisOnly, _primary, _secondary, _cancel})
    if (button->Object().ActiveInTree()) return &button->Object();
  return nullptr;
}

// Maps a share from 0 to 1 to the slider's own range: on a slider from 0 to 200, 0.4 gives 80.
// std::lerp doesn't clamp, so the caller has to keep the share in range.
void ContentPackCard::ShowBar(float share) { _bar->SetValueQuietly(std::lerp(_bar->Min(), _bar->Max(), share)); }

void ContentPackCard::BindBar(const LocString& text) { _barLabel->Subscribe(text); }

void ContentPackCard::Describe(Fields& f) {
  f("card", _card, Fill::Required);
  f("progressHeight", _progressHeight);
  f("icons", _icons);
  f("heading", _heading, Fill::Required);
  f("titleIcon", _titleIcon, Fill::Required);
  f("place", _place, Fill::Required);
  f("message", _message, Fill::Required);
  f("bar", _bar, Fill::Required);
  f("barLabel", _barLabel, Fill::Required);
  f("note", _note, Fill::Required);
  f("space", _space, Fill::Required);
  f("spaceNeeded", _spaceNeeded, Fill::Required);
  f("spaceFree", _spaceFree, Fill::Required);
  f("code", _code, Fill::Required);
  f("size", _size, Fill::Required);
  f("doorButtons", _doorButtons, Fill::Required);
  f("notNow", _notNow, Fill::Required);
  f("everything", _everything, Fill::Required);
  f("everythingSize", _everythingSize, Fill::Required);
  f("thisOnly", _thisOnly, Fill::Required);
  f("thisOnlyTitle", _thisOnlyTitle, Fill::Required);
  f("thisOnlySize", _thisOnlySize, Fill::Required);
  f("buttons", _buttons, Fill::Required);
  f("cancel", _cancel, Fill::Required);
  f("cancelText", _cancelText, Fill::Required);
  f("secondary", _secondary, Fill::Required);
  f("secondaryText", _secondaryText, Fill::Required);
  f("primary", _primary, Fill::Required);
  f("primaryText", _primaryText, Fill::Required);
  f("primaryTwoLines", _primaryTwoLines, Fill::Required);
  f("primaryTitle", _primaryTitle, Fill::Required);
  f("primarySize", _primarySize, Fill::Required);
}
