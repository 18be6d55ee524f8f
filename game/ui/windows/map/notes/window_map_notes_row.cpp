/*
 * Fills one row of the list with a note's icon, colour and two lines, and shows whether it is
 * selected. Set does the whole row and ends in SetSelected, which can also be called alone to
 * change the selection without touching the content.
 */
#include "game/ui/windows/map/notes/window_map_notes_row.hpp"

#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/map/notes/map_notes_widgets.hpp"

REGISTER_TYPE(Window_MapNotes_Row);

void Window_MapNotes_Row::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("background", _background, Fill::Self);
  f("border", _border, Fill::Required);
  f("ring", _ring, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("line1", _line1, Fill::Required);
  f("line2", _line2, Fill::Required);
  f("color", _color);
  f("selectedColor", _selectedColor);
}

void Window_MapNotes_Row::Set(Ptr<Sprite> icon, Color colour, LocString line1, LocString line2, bool isSelected) {
  _ring->SetTint(colour);
  _icon->SetTint(colour);
  // Must precede the move below, which may leave `icon` empty. Without a sprite the image is
  // switched off.
  _icon->SetEnabled(bool(icon));
  _icon->Show(std::move(icon));
  _line1->Subscribe(std::move(line1));
  ShowOrHide(*_line2, std::move(line2));
  SetSelected(isSelected);
}

// Sets both the background and the border for either state, so it can be repeated or reversed
// freely.
void Window_MapNotes_Row::SetSelected(bool isSelected) {
  _background->SetTint(isSelected ? _selectedColor : _color);
  _border->SetActive(isSelected);
}
