/*
 * Draws the chips, swatches and slots of the note windows and passes presses on. Chips and
 * swatches don't store whether they are chosen. MapNotesOptions clones them from templates, runs
 * an option's callback when it is pressed and then raises Picked; on Refresh it asks each option's
 * test and hands the answer to SetState. A new option therefore has no state until the window
 * calls Refresh.
 */
#include "game/ui/windows/map/notes/map_notes_widgets.hpp"

#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(MapNotesChip);
REGISTER_TYPE(MapNotesSwatch);
REGISTER_TYPE(MapNotesSlot);
REGISTER_TYPE(MapNotesOptions);

void ShowOrHide(UILocalizedLabel& label, LocString text) {
  // The test has to come before the text is moved into Subscribe.
  label.Object().SetActive(text.IsSet());
  label.Subscribe(std::move(text));
}

void MapNotesChip::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("background", _background, Fill::Self);
  f("border", _border, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("label", _label, Fill::Required);
  f("count", _count, Fill::Required);
  f("color", _color);
  f("selectedColor", _selectedColor);
  f("textColor", _textColor);
  f("selectedTextColor", _selectedTextColor);
  f("countColor", _countColor);
}

// Returns the chip so that a call can be chained, and hides the icon or the label that is missing.
MapNotesChip& MapNotesChip::Set(Ptr<Sprite> icon, LocString text) {
  _icon->Object().SetActive(bool(icon));
  _icon->Show(std::move(icon));
  ShowOrHide(*_label, std::move(text));
  return *this;
}

void MapNotesChip::SetState(bool isSelected, std::optional<int> count) {
  _background->SetTint(isSelected ? _selectedColor : _color);
  _border->SetActive(isSelected);
  _icon->SetTint(isSelected ? _selectedTextColor : _textColor);
  _label->Label().SetTint(isSelected ? _selectedTextColor : _textColor);
  // A count of 0 is still shown as "0"; only a missing count hides the text.
  _count->Object().SetActive(count.has_value());
  _count->SetText(count ? std::to_string(*count) : "");
  _count->SetTint(isSelected ? _selectedTextColor : _countColor);
}

void MapNotesSwatch::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("fill", _fill, Fill::Required);
  f("ring", _ring, Fill::Required);
  f("glow", _glow, Fill::Required);
  f("ringColor", _ringColor);
  f("ringSize", _ringSize);
  f("selectedRingSize", _selectedRingSize);
}

void MapNotesSwatch::Set(Color color) {
  // The alpha of the given colour is ignored: the fill is opaque and the glow has 0.75.
  _fill->SetTint({color.R, color.G, color.B, 1});
  _glow->SetTint({color.R, color.G, color.B, 0.75f});
}

void MapNotesSwatch::SetState(bool isSelected) {
  _ring->SetTint(isSelected ? Color::White : _ringColor);
  // One number gives a square: 69 by 69 by default, and 72 by 72 when chosen.
  _ring->Area().SetSize(Vec2{1, 1} * (isSelected ? _selectedRingSize : _ringSize));
  _glow->Object().SetActive(isSelected);
}

void MapNotesSlot::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("empty", _empty, Fill::Required);
  f("filled", _filled, Fill::Required);
  f("active", _active, Fill::Required);
  f("caption", _caption, Fill::Required);
  f("value", _value, Fill::Required);
  f("captionColor", _captionColor);
  f("emptyColor", _emptyColor);
  f("filledColor", _filledColor);
  f("activeColor", _activeColor);
}

void MapNotesSlot::Set(const std::string& id, LocString value, bool isActive) {
  // An active slot without a choice shows only _active, and one with a choice shows _filled and
  // _active together. _empty is for a slot that is neither filled nor active.
  _empty->SetActive(id.empty() && !isActive);
  _filled->SetActive(!id.empty());
  _active->SetActive(isActive);
  _caption->SetTint(isActive ? _activeColor : _captionColor);
  _value->Label().SetTint(isActive ? _activeColor : id.empty() ? _emptyColor : _filledColor);
  // _shown has no value at first, which differs even from an empty id, so the first call binds the
  // placeholder text. After that a new text for the same id is not bound.
  if (std::exchange(_shown, id) != id) _value->Subscribe(std::move(value));
}

void MapNotesOptions::Describe(Fields& f) {
  f("chipTemplate", _chipTemplate, Fill::Required);
  // May be left out by a window without word chips, but AddWordChip needs it.
  f("wordChipTemplate", _wordChipTemplate);
  f("swatchTemplate", _swatchTemplate, Fill::Required);
}

template <class Option>
Option& MapNotesOptions::Add(const Option& model, Transform& container, std::string_view name, Callback<void()> pick) {
  Option& option = Clone(model, Place::Under(container));
  option.Object().Name = name;
  // The choice is made before Picked is raised, so that a window which refreshes in response
  // already reads the new one.
  option.Button().Clicked.Add(this, [this, pick] {
    pick();
    Picked.Raise();
  });
  return option;
}

MapNotesChip& MapNotesOptions::AddChip(Transform& container, std::string_view name, Callback<void()> pick,
                                       Test isSelected, std::optional<int> count) {
  MapNotesChip& chip = Add(*_chipTemplate, container, name, pick);
  // The count is fixed when the chip is added; a refresh only runs the test again.
  _refreshOptions.Add(&chip, [&chip, isSelected, count] { chip.SetState(isSelected(), count); });
  return chip;
}

MapNotesChip& MapNotesOptions::AddWordChip(Transform& container, std::string_view name, Callback<void()> pick,
                                           Test isSelected) {
  MapNotesChip& chip = Add(*_wordChipTemplate, container, name, pick);
  _refreshOptions.Add(&chip, [&chip, isSelected] { chip.SetState(isSelected()); });
  return chip;
}

void MapNotesOptions::AddSwatch(Transform& container, std::string_view name, Color color, Callback<void()> pick,
                                Test isSelected) {
  MapNotesSwatch& swatch = Add(*_swatchTemplate, container, name, pick);
  // The colour is set once, since a refresh changes only the ring and the glow.
  swatch.Set(color);
  _refreshOptions.Add(&swatch, [&swatch, isSelected] { swatch.SetState(isSelected()); });
}
