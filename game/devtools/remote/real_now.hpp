// The time that also passes while the game is paused: the real time or, without a window, the sum of the frames' steps.
// The bridge uses it for its time limits.
#pragma once
#include "engine/core/time.hpp"

inline double RealNow() { return Time::Now(Clock::Real); }
