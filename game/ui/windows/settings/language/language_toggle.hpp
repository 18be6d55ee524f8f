// One language to choose: its code, and its own name in its own letters.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UiText;
class UiToggle;
class UiToggleGroup;
struct Locale;

class LanguageToggle : public Component {
 public:
  // All toggles of a group begin before the first ends, so that none of them hears the others being set up.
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
