// A tab of the settings window, whose caption lights up while it is on.
#pragma once
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class UiText;
class UiToggle;

class UISettingsTap : public Component {
 public:
  UiToggle& Toggle() const { return *_toggle; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Color ColorFor(bool on) const { return on ? _selectedTextColor : _defaultTextColor; }
  void FadeCaption(bool on);

  Ref<UiToggle> _toggle;
  Ref<UiText> _label;
  Color _defaultTextColor, _selectedTextColor;
};
