/*
 * Connects four kinds of widgets to one interface that deals in text. Show fills a widget through
 * its quiet setters, and a choice by the user raises Chosen with the new text. Value returns
 * nullopt where nothing is chosen or typed, except that a toggle has a value in either state. Show
 * must come before WidthFor, since switches and input fields base their width on what was shown.
 */
#include "game/devtools/dashboard/widgets/value_control.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_dropdown.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"

REGISTER_TYPE(ValueControl);
REGISTER_TYPE(ToggleValue);
REGISTER_TYPE(SwitchValue);
REGISTER_TYPE(DropdownValue);
REGISTER_TYPE(InputValue);

void ToggleValue::OnCreated() {
  _toggle->Changed.Add(this, [this](bool isOn) { Chosen.Raise(ConvertToString(isOn)); });
}

void ToggleValue::Show(const ValueToShow& what) {
  // An empty text means off and must not reach the converter, which throws for words it doesn't
  // know.
  _toggle->SetOnQuietly(!what.Value.empty() && ConvertFromString<bool>(what.Value));
}

std::optional<std::string> ToggleValue::Value() const { return ConvertToString(_toggle->IsOn()); }

void SwitchValue::Describe(Fields& f) {
  f("group", _group, Fill::Self);
  f("toggles", _toggles, Fill::Child);
}

void SwitchValue::OnCreated() {
  for (auto& toggle : _toggles) {
    toggle->SetGroup(_group.Get());
    toggle->Changed.Add(this, [this](bool isOn) {
      // Moving the choice turns one toggle off and another on; only the one turned on may raise
      // Chosen, or a single choice would be reported twice.
      if (auto value = isOn ? Value() : std::nullopt) Chosen.Raise(*value);
    });
  }
}

void SwitchValue::Show(const ValueToShow& what) {
  _values = what.Values;
  for (size_t i = 0; i < _toggles.size(); ++i) {
    // Toggles beyond the number of values are hidden, and Value skips them too.
    _toggles[i]->Object().SetActive(i < _values.size());
    if (i < _values.size()) _toggles[i]->FindBelow<UiText>(true)->SetText(_values[i]);
  }
  _mayBeNone = what.MayBeNone;
  Select(_mayBeNone ? "" : what.Value);
}

// Sets each toggle itself, since the toggle group doesn't know its toggles yet while the console is opening.
void SwitchValue::Select(std::string_view value) {
  // For a value that isn't found, chosen equals the number of values, so no toggle matches and all
  // are turned off. Deselect relies on this.
  const size_t chosen = size_t(std::ranges::find(_values, value) - _values.begin());
  // When the choice moves from the first toggle to the third, both are off for a moment, so the
  // group has to allow none until the loop is done.
  _group->AllowsNone = true;
  for (size_t i = 0; i < _toggles.size(); ++i) _toggles[i]->SetOnQuietly(i == chosen && i < _values.size());
  _group->AllowsNone = _mayBeNone;
}

std::optional<std::string> SwitchValue::Value() const {
  for (size_t i = 0; i < std::min(_values.size(), _toggles.size()); ++i)
    if (_toggles[i]->IsOn()) return _values[i];
  return std::nullopt;
}

LayoutSize SwitchValue::WidthFor(LayoutSize) const {
  const auto count = float(_values.size());
  // Three values would need 486 and get the minimum of 500, while four get 648.
  return {.Min = std::max(count * 162, 500.f), .Flexible = std::max(count * 7.5f, 20.f)};
}

void DropdownValue::OnCreated() {
  _dropdown->Changed.Add(this, [this](int) {
    // Picking the empty entry raises nothing, since Value gives nullopt for it.
    if (auto value = Value()) Chosen.Raise(*value);
  });
}

// If there may be no value, the first entry is empty.
void DropdownValue::Show(const ValueToShow& what) {
  auto options = what.Values;
  if (what.MayBeNone) options.insert(options.begin(), std::string());
  const auto chosen = std::ranges::find(options, what.Value);
  // The index is looked up after the empty entry is added and before the options are moved away.
  // With "a" and "b" to choose from and an empty entry in front, "b" is 2. An empty value selects
  // nothing, not even the empty entry.
  const int index = chosen == options.end() || what.Value.empty() ? -1 : int(chosen - options.begin());
  _dropdown->SetOptions(std::move(options));
  _dropdown->SetValueQuietly(index);
}

std::optional<std::string> DropdownValue::Value() const {
  const int index = _dropdown->Value();
  // The test for -1 has to come first, as the cast would turn it into a huge index.
  if (index < 0 || _dropdown->Options()[size_t(index)].empty()) return std::nullopt;
  return _dropdown->Options()[size_t(index)];
}

void DropdownValue::Deselect() { _dropdown->SetValueQuietly(-1); }

void InputValue::Describe(Fields& f) {
  f("input", _input, Fill::Child);
  f("run", _run);
}

void InputValue::OnCreated() {
  _input->Submitted.Add(this, [this](const std::string& text) { Chosen.Raise(text); });
  if (_run) _run->Clicked.Add(this, [this] { Chosen.Raise(_input->Text()); });
}

void InputValue::Show(const ValueToShow& what) {
  // Sets the kind of content before the text; WidthFor reads it later.
  _input->Content = what.Number == NumberKind::Whole        ? FieldContent::WholeNumber
                    : what.Number == NumberKind::Fractional ? FieldContent::Number
                                                            : FieldContent::Any;
  _input->SetTextQuietly(what.Value);
}

std::optional<std::string> InputValue::Value() const {
  return _input->Text().empty() ? std::nullopt : std::optional(_input->Text());
}

LayoutSize InputValue::WidthFor(LayoutSize besideItsLabel) const {
  if (_input->Content != FieldContent::Any) return besideItsLabel;
  // A field for free text gets more room than one for numbers: a least width of 200 becomes 300.
  return {.Min = besideItsLabel.Min * 1.5f, .Flexible = besideItsLabel.Flexible * 2};
}
