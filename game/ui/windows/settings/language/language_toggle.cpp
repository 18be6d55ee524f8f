/*
 * Ties one toggle of a group to the property that holds the chosen language code. Setup has two
 * steps: BeginInit fills in the texts with the toggle off, then EndInit turns on the toggle whose
 * code matches the property and starts listening. From then on a press reaches Choose, which
 * writes the code to the property.
 */
#include "game/ui/windows/settings/language/language_toggle.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "engine/localisation/language_name.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/text/font.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"

REGISTER_TYPE(LanguageToggle);

void LanguageToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("label", _label, Fill::Required);
  f("code", _code, Fill::Required);
}

bool LanguageToggle::IsOn() const { return _toggle->IsOn(); }

void LanguageToggle::BeginInit(const Locale& locale, ObservableProperty<std::string>& languageProp,
                               UiToggleGroup& group) {
  _localeCode = locale.Code;
  _languageProp = &languageProp;
  std::string code = locale.Code;
  for (char& letter : code) letter = char(std::toupper(letter));
  _code->SetText(code);
  _toggle->SetGroup(&group);
  _toggle->SetOn(false);

  // Without a font entry for the locale, or without its asset, the label keeps the font it has.
  if (const auto font = Localisation::Text("Fonts", "font", locale); font && Assets::Find(*font))
    _label->SetFont(Assets::Load<Font>(*font).Result());
  _label->SetRightToLeft(Localisation::RunsFromRight(locale));
  _label->SetText(NativeName(locale));
}

void LanguageToggle::EndInit() {
  _toggle->SetOn(_languageProp->Value() == _localeCode);
  _toggle->Changed.Add(this, [this](bool on) {
    // The toggle that is switched off does nothing; the one switched on writes the language.
    if (on) Choose();
  });
}

void LanguageToggle::Choose() {
  // The old code is copied because the assignment below replaces it before the event is sent.
  const std::string before = _languageProp->Value();
  if (before == _localeCode) return;
  *_languageProp = _localeCode;
  FirebaseAnalyticsProvider::Send("Language_Changed", {{"from", before}, {"to", _localeCode}});
}
