// Gives its object another size and position on touch screens, where the thumbs would cover it.
#pragma once
#include "engine/math/vector.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"

class TouchPlacement : public InputDeviceChangeHandler {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnMouseAndKeyboardInput() override { Place(_usualSize, {}); }
  void OnGamepadInput() override { Place(_usualSize, {}); }
  void OnTouchScreenInput() override { Place(_size, _shift); }
  void Place(Vec2 size, Vec2 shift);

  Vec2 _size, _shift;
  Vec2 _usualSize, _usualPosition;
};
