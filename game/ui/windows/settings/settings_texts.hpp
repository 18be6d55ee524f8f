// Shows the values of settings as text.
#pragma once
#include <cstdint>

#include "engine/core/enum_names.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

namespace SettingsTexts {
void ShowOnOff(UILocalizedLabel& label, bool on);
void ShowPercent(UILocalizedLabel& label, float value);  // clamped to 0..1

// Returns the text for an enumerator, from the table "SettingsEnums". The key is the enumerator's name, or the number
// if no enumerator has this value.
LocString OptionName(const EnumNames& names, int64_t value);
template <class E> void ShowEnum(UILocalizedLabel& label, E value) {
  label.Subscribe(OptionName(EnumNames::Of<E>(), int64_t(value)));
}
}  // namespace SettingsTexts
