// A button that names a saved choice, and opens the list of all choices.
#pragma once
#include <cstdint>

#include "engine/core/enum_names.hpp"
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UiButton;
class UILocalizedLabel;

class WindowSettingsDropdown : public Component {
 public:
  // Offers all enumerators of E. Replaces what an earlier call offered.
  template <class E> void Subscribe(IObservableProperty<E>& value) {
    const Ref<IObservableProperty<E>> target = &value;
    Bind(value, {&EnumNames::Of<E>(),
                 {this, [target] { return int64_t(target->Value()); }},
                 {this, [target](int64_t chosen) { *target = E(chosen); }}});
  }
  Task<> Open();  // does nothing before the first Subscribe

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct Binding {  // the saved value, whatever its enumeration
    const EnumNames* Options = nullptr;
    Callback<int64_t()> Read;
    Callback<void(int64_t)> Write;
  };
  void Bind(IObservableProperty<>& value, Binding binding);
  void ShowValue();

  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _caption;  // the row's caption, also used as the title of the list
  Ref<UILocalizedLabel> _valueLabel;

  Binding _binding;
  Subscription _follows;
};
