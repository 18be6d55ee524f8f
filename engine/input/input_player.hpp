// Who plays: owns the devices that he pressed.
#pragma once
#include <vector>

#include "engine/input/input.hpp"
#include "engine/scene/component.hpp"

// Of each kind of device the one that was pressed last is his, in the order in which he took them.
class InputPlayer : public Component {
 public:
  const std::vector<Ref<InputDevice>>& Devices() const { return _devices; }

  static const std::vector<InputPlayer*>& All() { return _all; }
  static inline Event<> PairingChanged;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnPress(InputDevice& device, ControlId control);
  void DropDead();
  std::vector<Ref<InputDevice>> _devices;
  static inline std::vector<InputPlayer*> _all;
};
