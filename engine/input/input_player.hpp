// A person who plays, and the devices that he uses.
#pragma once
#include <vector>

#include "engine/input/input.hpp"
#include "engine/scene/component.hpp"

// Has at most one device of each kind: the one that was pressed last. They are in the order in which the player took
// them up.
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
