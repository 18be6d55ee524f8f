/*
 * Shows the saved choice by name and lets the player pick another from a list window. Subscribe
 * hides the enumeration behind a Binding that reads and writes plain integers. A pick writes the
 * value, and its ValueChanged leads to ShowValue, so Open never touches the label itself.
 */
#include "game/ui/windows/settings/widgets/window_settings_dropdown.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/small_windows/window_dropdown.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/settings/settings_texts.hpp"

REGISTER_TYPE(WindowSettingsDropdown);

void WindowSettingsDropdown::Describe(Fields& f) {
  f("button", _button, Fill::Required);
  f("caption", _caption, Fill::Required);
  f("valueLabel", _valueLabel, Fill::Required);
}

void WindowSettingsDropdown::OnCreated() { _button->Clicked.Add(this, &WindowSettingsDropdown::Open); }

void WindowSettingsDropdown::Bind(IObservableProperty<>& value, Binding binding) {
  _binding = std::move(binding);
  _follows = value.ValueChanged.Subscribe(this, [this](auto&&...) { ShowValue(); });
  ShowValue();
}

void WindowSettingsDropdown::ShowValue() {
  _valueLabel->Subscribe(SettingsTexts::OptionName(*_binding.Options, _binding.Read()));
}

Task<> WindowSettingsDropdown::Open() {
  if (!_binding.Options) co_return;
  // A copy, because Subscribe may replace _binding while the window opens; the list must read and
  // write the value it was opened for.
  const Binding binding = _binding;
  const LocString title(_caption->Key().Table, _caption->Key().Entry);
  const Ref<Window_Dropdown> list = co_await WindowManager::OpenWindowAsync(WindowOf<Window_Dropdown>);

  std::vector<LocString> options;
  // Stays -1 if the saved value matches no enumerator.
  int selected = -1;
  for (const auto& option : binding.Options->All()) {
    if (option.Value == binding.Read()) selected = int(options.size());
    options.push_back(SettingsTexts::OptionName(*binding.Options, option.Value));
  }
  // The options were added in the order of All(), so the chosen index can be used to look up the
  // value there.
  list->Initialize(title, options, selected,
                   {this, [binding](int index) { binding.Write(binding.Options->All()[size_t(index)].Value); }});
}
