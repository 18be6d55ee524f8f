// How the value of a setting reads.
#pragma once
#include <cstdint>

#include "engine/core/enum_names.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

namespace SettingsTexts {
void ShowOnOff(UILocalizedLabel& label, bool on);
void ShowPercent(UILocalizedLabel& label, float value);  // held to 0..1

// The entry of "SettingsEnums" that is called like the enumerator, or like the number of a value that is none.
LocString OptionName(const EnumNames& names, int64_t value);
template <class E> void ShowEnum(UILocalizedLabel& label, E value) {
  label.Subscribe(OptionName(EnumNames::Of<E>(), int64_t(value)));
}
}  // namespace SettingsTexts
