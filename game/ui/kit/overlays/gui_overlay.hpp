// Lies under a passing panel and dismisses it at a tap beside it, at Escape or at the gamepad's select button.
#pragma once
#include "engine/core/table.hpp"
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class UiButton;

class GuiOverlay : public Component {
 public:
  ActivationStack Activator;  // on while it shows

  void Show(SourceKey key, Callback<void()> dismissed = nullptr);  // takes the place of what the key had
  void TryHide(SourceKey key);                                     // without its action

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override { f("button", _button, Fill::Child); }

 private:
  void Dismiss();

  Ref<UiButton> _button;
  Table<SourceKey, Callback<void()>> _actions;
};
