#include "engine/input/input_player.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(InputPlayer);

void InputPlayer::OnEnabled() {
  _all.push_back(this);
  Input::AnyPress.Add(this, &InputPlayer::OnPress);
  Input::DevicesChanged.Add(this, &InputPlayer::DropDead);
}

void InputPlayer::OnDisabled() {
  Input::AnyPress.Remove(this);
  Input::DevicesChanged.Remove(this);
  std::erase(_all, this);
  if (!std::exchange(_devices, {}).empty()) PairingChanged.RaiseGuarded();
}

void InputPlayer::OnPress(InputDevice& device, ControlId) {
  if (!device.Info.Native || std::ranges::find(_devices, Ref<InputDevice>(&device)) != _devices.end()) return;
  std::erase_if(_devices, [&](auto& other) { return !other || other->Info.Kind == device.Info.Kind; });
  _devices.push_back(&device);
  PairingChanged.RaiseGuarded();
}

void InputPlayer::DropDead() {
  if (std::erase(_devices, nullptr) > 0) PairingChanged.RaiseGuarded();
}
