/*
 * Passes what the page decides about one row on to its parts: links to the control and the button,
 * selection to the outline and details, and height to the layout.
 */
#include "game/ui/windows/settings/pages/ui_settings_row.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

REGISTER_TYPE(UISettingsRow);

void UISettingsRow::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("layout", _layout, Fill::Self);
  f("control", _control);
  f("outline", _outline, Fill::Required);
  f("details", _details);
  f("wideControl", _wideControl);
  f("wideControlWidth", _wideControlWidth);
  f("tallWideControlWidth", _tallWideControlWidth);
}

UiSelectable& UISettingsRow::Control() const { return _control ? *_control : *_button; }
// A slider needs Left and Right for its value, so the page gives such a row no link into the
// panel.
bool UISettingsRow::ChangesWithSideArrows() const { return As<UiSlider>(_control.Get()) != nullptr; }

void UISettingsRow::SetNavigation(const UiSelectable::Links& links) {
  Control().Navigate(links);
  // The focus may be on the button instead of the control, and must leave the row the same way
  // from both.
  _button->Navigate(links);
}

void UISettingsRow::SetSelected(bool selected) {
  _outline->SetActive(selected);
  if (_details) _details->SetActive(selected);
}

void UISettingsRow::SetTall(bool tall, float height) {
  // Minimum and preferred height are set together, while the widths stay as they were.
  _layout->SetMin({_layout->Min().X, height});
  _layout->SetPreferred({_layout->Preferred().X, height});
  if (_wideControl)
    _wideControl->SetPreferred({tall ? _tallWideControlWidth : _wideControlWidth, _wideControl->Preferred().Y});
}
