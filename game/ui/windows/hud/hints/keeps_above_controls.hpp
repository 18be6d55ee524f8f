// Lifts the list of interactions when the player has made the controls below it larger, or has moved them there.
#pragma once
#include "engine/math/vector.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"

class KeepsAboveControls : public InputDeviceChangeHandler {
 public:
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void OnMouseAndKeyboardInput() override { _isDue = true; }
  void OnGamepadInput() override { _isDue = true; }
  void OnTouchScreenInput() override { _isDue = true; }
  float Lift() const;  // in units of the canvas

  Vec2 _usualPlace;
  bool _isDue = true;
};
