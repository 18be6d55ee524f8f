// Lies under a temporary panel, and closes it when the player taps beside it or presses Escape or the gamepad's Select.
#pragma once
#include "engine/core/table.hpp"
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class UiButton;

class GuiOverlay : public Component {
 public:
  ActivationStack Activator;  // active while the overlay is shown

  // Shows the overlay. When the player dismisses the panel, calls `dismissed`, which must hide it. Replaces an earlier
  // call with this key.
  void Show(SourceKey key, Callback<void()> dismissed = nullptr);
  void TryHide(SourceKey key);  // ends Show for this key without calling `dismissed`

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override { f("button", _button, Fill::Child); }

 private:
  void Dismiss();

  Ref<UiButton> _button;
  Table<SourceKey, Callback<void()>> _actions;
};
