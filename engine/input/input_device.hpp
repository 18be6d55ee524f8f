// A connected device: its description, and the state of its controls.
#pragma once
#include <string>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/input/control.hpp"
#include "engine/math/vector.hpp"

struct DeviceDescription {
  DeviceKind Kind = DeviceKind::Keyboard;
  std::string Name;
  bool Native = true;          // a device of the machine; false: a virtual one, driven by on-screen controls
  bool IsPlayStation = false;  // a gamepad of that family, as far as the system knows
  std::string Manufacturer, Product, Capabilities;  // what the device reports about itself; each may be empty
};

struct Finger {
  int Id = 0;  // the same from its touch to its lift
  Vec2 Position, Start;
};

// Created by Input::Connect, deleted when it is disconnected. Its state only changes in Input::Update.
class InputDevice : public Entity {
 public:
  explicit InputDevice(DeviceDescription description) : Info(std::move(description)) {}
  const DeviceDescription Info;
  std::string LogName() const override { return Info.Name; }

  // Buttons and triggers have 0 to 1 in X; sticks a direction of length 1 at most, y up. Positions are in pixels, from
  // the lower left corner of the screen.
  Vec2 Value(ControlId control) const;
  bool IsPressed(ControlId control) const;
  bool PressedThisUpdate(ControlId control) const;  // even if it was let go again

  const std::vector<Finger>& Fingers() const { return _fingers; }  // on the screen now, in the order of their touch

 private:
  friend class Input;
  struct State {
    Vec2 Value;
    bool Pressed = false;
    uint64_t PressedIn = 0;
  };
  State _states[ControlCount];
  std::vector<Finger> _fingers;
  uint64_t _lastUsed = 0;
};
