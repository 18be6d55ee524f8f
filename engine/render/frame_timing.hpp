// How long frames take: only in a window, since without one they have no time of their own.
#pragma once
#include <chrono>
#include <optional>

struct FrameTiming {
  double CpuFrame = 0;       // in milliseconds, from the last frame to this one
  double CpuMainThread = 0;  // without the time for which it waited for the screen
  double Gpu = 0;            // of some frames before; 0 if the device doesn't tell
};

namespace FrameTimings {
inline std::optional<FrameTiming> Latest;  // of the last whole frame
inline FrameTiming Running;                // of the one that is being made
inline int GpuWatchers = 0;                // the card is timed only while there are any
}  // namespace FrameTimings

inline double MillisecondsSince(std::chrono::steady_clock::time_point start) {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}
