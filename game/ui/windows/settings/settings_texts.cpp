/*
 * Turns switches and enumerators into localised text, and fractions into percentages.
 */
#include "game/ui/windows/settings/settings_texts.hpp"

#include "engine/localisation/number_format.hpp"
#include "engine/math/scalar.hpp"

void SettingsTexts::ShowOnOff(UILocalizedLabel& label, bool on) {
  label.Subscribe(on ? LocString("Master", "settings-on") : LocString("Master", "settings-off"));
}

void SettingsTexts::ShowPercent(UILocalizedLabel& label, float value) {
  // A value of 0.35 shows as 35%, and 1.2 is held at 100%.
  label.SetText(NumberText(Clamp01(value), "0%"));
}

LocString SettingsTexts::OptionName(const EnumNames& names, int64_t value) {
  const std::string_view name = names.NameOf(value);
  return {"SettingsEnums", name.empty() ? Name(std::to_string(value)) : Name(name)};
}
