// Gamepad buttons that operate a control of the topmost window, wherever the focus is.
#pragma once
#include <string>

#include "engine/input/control.hpp"
#include "engine/scene/component.hpp"

class UiToggleGroup;
class WindowBase;

class PadShortcutBase : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override { f("control", _path, Fill::Required); }
  void Validate(Checker& check) const override;

 private:
  virtual void Use() = 0;

  std::string _path;  // "<Gamepad>/buttonWest"
  ControlId _control;
  Ref<WindowBase> _window;
};

// Presses the nearest control, on its own object or above it in the tree. The preset is "pad-shortcut".
class PadShortcut : public PadShortcutBase {
  void Use() override;
};

// Selects the tab that is `step` tabs further in the group, starting again after the last one.
class PadTabShortcut : public PadShortcutBase {
 public:
  void Describe(Fields& f) override {
    PadShortcutBase::Describe(f);
    f("group", _group, Fill::Parent);
    f("step", _step);
  }

 private:
  void Use() override;

  Ref<UiToggleGroup> _group;
  int _step = 1;
};
