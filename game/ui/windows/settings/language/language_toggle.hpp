// The toggle that chooses one language. It shows the language's code, and its name in that language.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UiText;
class UiToggle;
class UiToggleGroup;
struct Locale;

class LanguageToggle : public Component {
 public:
  // Call BeginInit on all toggles of a group before the first EndInit, so that none is notified while the others are
  // set up.
  void BeginInit(const Locale& locale, ObservableProperty<std::string>& languageProp, UiToggleGroup& group);
  void EndInit();
  bool IsOn() const;

  void Describe(Fields& f) override;

 private:
  void Choose();

  Ref<UiToggle> _toggle;
  Ref<UiText> _label, _code;

  std::string _localeCode;
  Ref<ObservableProperty<std::string>> _languageProp;
};
