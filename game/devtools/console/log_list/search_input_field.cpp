/*
 * Joins a text input with a button that clears it and is visible only while there is text. Changes
 * of the input raise ValueChanged, whereas SetValueQuietly leaves the filtering to its caller.
 */
#include "game/devtools/console/log_list/search_input_field.hpp"

REGISTER_TYPE(SearchInputField);

void SearchInputField::Describe(Fields& f) {
  f("input", _input, Fill::Child);
  f("clear", _clear, Fill::Child);
}

void SearchInputField::OnCreated() {
  _clear->Clicked.Add(this, [this] { _input->SetText(""); });
  _input->Changed.Add(this, [this](const std::string&) {
    ShowClear();
    ValueChanged.Raise();
  });
  ShowClear();
}

void SearchInputField::SetValueQuietly(std::string_view value) {
  _input->SetTextQuietly(value);
  ShowClear();
}

void SearchInputField::ShowClear() { _clear->Object().SetActive(!Value().empty()); }
