// Every map is zoomed at one pace: a slider's whole way takes so much of the wheel, and the triggers turn it as well.
#pragma once
#include "engine/input/input.hpp"

namespace ZoomInput {
inline constexpr float WheelPerSlider = 30;

// As much of the wheel as the triggers that are held stand for in this frame.
inline float TurnedByTriggers() {
  constexpr float PerSecond = 24;
  const int way = Input::IsPressed(PadControl::RightTrigger) - Input::IsPressed(PadControl::LeftTrigger);
  return float(way) * PerSecond * float(Time::Delta(Clock::Unscaled));
}
}  // namespace ZoomInput
