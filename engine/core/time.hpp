// The clocks of the game. Nothing but the frame loop moves them.
#pragma once
#include <cstdint>

enum class Clock : uint8_t {
  Scaled,    // the game's own: stands still while it is paused
  Unscaled,  // the sum of the frames' lengths, long ones cut short: for menus, and for limits that no hitch may use up
  Real,      // the time that really passes, even while the device sleeps; without a window it is the sum of the steps
};

class Time {
 public:
  static double Now(Clock clock = Clock::Scaled) { return _now[int(clock)]; }      // seconds since the start
  static double Delta(Clock clock = Clock::Scaled) { return _delta[int(clock)]; }  // the length of this frame
  static uint64_t Frame() { return _frame; }                                       // counts from 1

  static constexpr double FixedStep = 0.02;  // what Delta() returns in Phase::FixedStep

  static double Scale() { return _scale; }
  static void SetScale(double scale);  // from the next frame on; not below 0

 private:
  friend class FrameLoop;
  static inline double _now[3]{}, _delta[3]{}, _scale = 1;
  static inline uint64_t _frame = 0;
};
