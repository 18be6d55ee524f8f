/*
 * Draws the parts of the graphics page, which know nothing of the settings: the page pushes texts,
 * gauges and states in and subscribes to their buttons. A tile also reports when it is selected
 * without a pointer. A card reuses the line objects placed in the scene, so Show or ShowEdge comes
 * first and empties it, and AddLine then fills the lines in order.
 */
#include "game/ui/windows/settings/graphics/graphics_widgets.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIGraphicsModeButton);
REGISTER_TYPE(UIGraphicsTile);
REGISTER_TYPE(UIGraphicsDeltaCard);

// Moves only the right anchor, so the bar keeps its share when its parent is resized. Clamping
// makes a share of 1.3 fill the bar and no more.
void SetBarFill(UiRect& fill, float share) { fill.SetAnchors(fill.AnchorMin(), {Clamp01(share), 1}); }

void UIGraphicsModeButton::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("label", _name, Fill::Required);
  f("bg", _bg, Fill::Required);
  f("note", _note, Fill::Required);
  f("bgColor", _bgColor);
  f("activeBgColor", _activeBgColor);
  f("nameColor", _nameColor);
  f("activeNameColor", _activeNameColor);
  f("noteColor", _noteColor);
  f("activeNoteColor", _activeNoteColor);
}

// Only recolours the button. The object stays visible and can still be pressed.
void UIGraphicsModeButton::SetActive(bool active) {
  _bg->SetTint(active ? _activeBgColor : _bgColor);
  _name->SetTint(active ? _activeNameColor : _nameColor);
  _note->SetTint(active ? _activeNoteColor : _noteColor);
}

void UIGraphicsTile::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("selected", _selected, Fill::Required);
  f("value", _value, Fill::Required);
  f("dots", _dots, Fill::Required);
  f("bar", _bar, Fill::Required);
  f("barFill", _barFill, Fill::Required);
  f("dotOn", _dotOn);
  f("dotOff", _dotOff);
}

void UIGraphicsTile::SetValue(LocString value) { _value->Subscribe(std::move(value)); }

// The index counts from 0. With 5 dots in the scene, index 1 of 3 shows three dots, two of them
// lit, while index 1 of 8 shows the bar at 2 / 8.
void UIGraphicsTile::SetGauge(int index, int count) {
  const bool asBar = int(_dots->Children().size()) < count;
  _bar->SetActive(asBar);
  if (asBar) SetBarFill(*_barFill, float(index + 1) / float(count));
  for (int i = 0; Transform * dot : _dots->Children()) {
    // Dots beyond the count are hidden, and in bar mode all of them are. Each child must have a
    // UiGraphic, as it is tinted either way.
    dot->Object().SetActive(!asBar && i < count);
    dot->Find<UiGraphic>()->SetTint(i <= index ? _dotOn : _dotOff);
    ++i;
  }
}

// A press with the mouse or a finger can select the tile too, so a selection in the same update as
// a press isn't reported as navigation.
void UIGraphicsTile::OnSelect() {
  const bool byPointer =
      Input::PressedThisUpdate(MouseControl::LeftButton) || Input::PressedThisUpdate(TouchControl::Press);
  if (!byPointer) SelectedByNavigation.RaiseGuarded(*this);
}

void UIGraphicsDeltaCard::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("group", _group, Fill::Self);
  f("head", _head, Fill::Required);
  f("lines", _lines, Fill::Required);
  f("disabledAlpha", _disabledAlpha);
  f("neutral", _neutral);
  f("worse", _worse);
  f("better", _better);
}

void UIGraphicsDeltaCard::Show(LocString head) {
  // The same card may have shown an edge before, which left it disabled.
  SetUsable(true);
  _head->Subscribe(std::move(head));
  HideLines();
}

void UIGraphicsDeltaCard::ShowEdge(LocString text) {
  SetUsable(false);
  _head->Subscribe(std::move(text));
  HideLines();
}

void UIGraphicsDeltaCard::AddLine(LocString text, Tone tone) {
  // The scene decides how many lines a card can hold. Lines beyond that are dropped, so the
  // important ones should be added first.
  if (_shownLines == _lines->Children().size()) return;
  UILocalizedLabel& line = *_lines->Children()[_shownLines++]->Find<UILocalizedLabel>();
  line.Object().SetActive(true);
  line.Subscribe(std::move(text));
  line.Label().SetTint(tone == Tone::Better ? _better : tone == Tone::Worse ? _worse : _neutral);
}

void UIGraphicsDeltaCard::HideLines() {
  // AddLine uses this number as the index of the next free line, so it must be reset together with
  // the objects.
  _shownLines = 0;
  for (Transform* line : _lines->Children()) line->Object().SetActive(false);
}

void UIGraphicsDeltaCard::SetUsable(bool usable) {
  _button->SetInteractable(usable);
  _group->SetAlpha(usable ? 1 : _disabledAlpha);
}
