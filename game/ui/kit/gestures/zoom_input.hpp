// Constants and input for zooming, so that all maps zoom at the same speed, by mouse wheel or gamepad triggers.
#pragma once
#include "engine/input/input.hpp"

namespace ZoomInput {
inline constexpr float WheelPerSlider = 30;  // MouseControl::Scroll for the whole range of the zoom slider

// Converts held gamepad triggers to a turn of the mouse wheel in this frame.
inline float TurnedByTriggers() {
  constexpr float PerSecond = 24;
  const int way = Input::IsPressed(PadControl::RightTrigger) - Input::IsPressed(PadControl::LeftTrigger);
  return float(way) * PerSecond * float(Time::Delta(Clock::Unscaled));
}
}  // namespace ZoomInput
