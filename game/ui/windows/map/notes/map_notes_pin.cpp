/*
 * Draws one note's pin, whose colour and icon are set on every call, while its texts are bound
 * again only when they change.
 */
#include "game/ui/windows/map/notes/map_notes_pin.hpp"

#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/map/notes/map_notes_widgets.hpp"

REGISTER_TYPE(MapNotesPin);

void MapNotesPin::Describe(Fields& f) {
  f("outline", _outline, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("selected", _selected, Fill::Required);
  f("glow", _glow, Fill::Required);
  f("labels", _labels, Fill::Required);
  f("line1", _line1, Fill::Required);
  f("line2", _line2, Fill::Required);
  f("glowAlpha", _glowAlpha);
}

void MapNotesPin::Set(Ptr<Sprite> icon, Color color, const std::string& text, LocString line1, LocString line2) {
  _outline->SetTint(color);
  _icon->SetTint(color);
  // The icon is tested here, before the next line moves it away.
  _icon->SetEnabled(bool(icon));
  _icon->Show(std::move(icon));
  _glow->SetTint({color.R, color.G, color.B, _glowAlpha});
  // Stores the new key and compares the old one with it. _shown starts empty, and a key from the
  // layer has its bars even without texts, so the first call binds the lines.
  if (std::exchange(_shown, text) == text) return;
  _line1->Subscribe(std::move(line1));
  ShowOrHide(*_line2, std::move(line2));
}

void MapNotesPin::SetState(bool isSelected, bool showLabels) {
  _selected->SetActive(isSelected);
  _labels->SetActive(isSelected || showLabels);
}
