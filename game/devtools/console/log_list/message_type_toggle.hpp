// Shows or hides the game's messages of some kinds, and displays how many there are.
#pragma once
#include "engine/core/log.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"

class UiGraphic;
class UiText;

class UIMessageTypeToggle : public Component {
 public:
  Event<> Toggled;

  std::span<const LogKind> Types() const;  // empty while it is off
  const std::vector<LogKind>& AllTypes() const { return _types; }
  UiToggle& Toggle() const { return *_toggle; }
  void SetCount(int count);
  void SetColor(Color color);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiToggle> _toggle;
  Ref<UiGraphic> _icon;
  Ref<UiText> _label;
  std::vector<LogKind> _types;
};
