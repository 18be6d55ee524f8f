// How long frames take. Measured only in a window, since without one each frame counts for a fixed time.
#pragma once
#include <chrono>
#include <optional>

struct FrameTiming {
  double CpuFrame = 0;       // in milliseconds, from the last frame to this one
  double CpuMainThread = 0;  // the time that the frame's work took, without the wait for the screen
  double Gpu = 0;            // of an earlier frame; 0 if none was timed
};

namespace FrameTimings {
inline std::optional<FrameTiming> Latest;  // of the last whole frame
inline FrameTiming Running;                // of the frame in progress
inline int GpuWatchers = 0;                // the graphics card is timed only while this is above 0
}  // namespace FrameTimings

inline double MillisecondsSince(std::chrono::steady_clock::time_point start) {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}
