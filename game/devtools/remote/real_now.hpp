// The bridge keeps its limits in real time, which runs on while the game is paused.
#pragma once
#include "engine/core/time.hpp"

inline double RealNow() { return Time::Now(Clock::Real); }
