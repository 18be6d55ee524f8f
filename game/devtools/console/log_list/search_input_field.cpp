#include "game/devtools/console/log_list/search_input_field.hpp"

REGISTER_TYPE(SearchInputField);

void SearchInputField::Describe(Fields& f) {
  f("input", _input, Fill::Child);
  f("clear", _clear, Fill::Child);
}

void SearchInputField::OnCreated() {
  _clear->Clicked.Add(this, [this] { _input->SetText(""); });
  _input->Changed.Add(this, [this](const std::string&) { OnChanged(); });
  OnChanged();
}

void SearchInputField::OnChanged() {
  _clear->Object().SetActive(!Value().empty());
  ValueChanged.Raise();
}
