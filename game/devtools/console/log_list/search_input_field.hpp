// A text field with a button that clears it.
#pragma once
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"

class SearchInputField : public Component {
 public:
  Event<> ValueChanged;
  const std::string& Value() const { return _input->Text(); }
  void SetValueQuietly(std::string_view value);  // raises no event

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowClear();
  Ref<UiInputField> _input;
  Ref<UiButton> _clear;
};
