/*
 * Waits for the delay, then takes the latest timings once per frame until the given seconds of
 * real time have passed, and logs their average, median and 95th percentile beside the frame rate.
 * Without timings at the start it collects no samples, and the rate comes from the frame counter
 * and the clock alone.
 */
#include "engine/camera/screen.hpp"
#include "engine/render/frame_timing.hpp"
#include "engine/render/render_port.hpp"
#include "game/devtools/debug_command.hpp"

// Measures how smoothly the game runs, and writes one report into the log.
namespace FrameTimingProbe {
static constexpr std::string_view LogPrefix = "[FrameTimingProbe]";

// Sorts the caller's samples in place, as the percentiles are read by position: of 10 samples, p50
// is the one at index 5 and p95 the one at index 9.
static std::string Describe(std::vector<double>& samples) {
  if (samples.empty()) return "n/a";
  std::ranges::sort(samples);
  const size_t count = samples.size();
  const double average = std::accumulate(samples.begin(), samples.end(), 0.) / double(count);
  return fmt::format("avg {:.2f} ms, p50 {:.2f}, p95 {:.2f} ({} frames)", average, samples[count / 2],
                     samples[size_t(double(count) * 0.95)], count);
}

static double ToTenths(float seconds) { return std::round(double(seconds) * 10) / 10; }

static Task<> Measure(float seconds, float delay) {
  // Written as a negation so that NaN is refused too.
  if (!(seconds > 0)) {
    Log::Error("{} seconds must be above 0", LogPrefix);
    co_return;
  }
  const bool timingEnabled = FrameTimings::Latest.has_value();
  if (!timingEnabled)
    Log::Warning("{} frames are not timed without a window, so only FPS is measured. CPU and GPU time need a window",
                 LogPrefix);
  Log::Info("{} measuring {} s after {} s", LogPrefix, ToTenths(seconds), ToTenths(delay));
  // A counter rather than a switch, so measurements that overlap don't end each other's GPU
  // timing; stopWatching lowers it however the coroutine ends.
  ++FrameTimings::GpuWatchers;
  Finally stopWatching{[] { --FrameTimings::GpuWatchers; }};
  if (delay > 0) co_await Wait::Seconds(delay, {}, Clock::Unscaled);

  std::vector<double> frame, mainThread, gpu;
  const uint64_t startFrame = Time::Frame();
  const double startTime = Time::Now(Clock::Real);
  while (Time::Now(Clock::Real) - startTime < seconds) {
    if (timingEnabled) {
      const FrameTiming timings = *FrameTimings::Latest;
      frame.push_back(timings.CpuFrame);
      mainThread.push_back(timings.CpuMainThread);
      if (timings.Gpu > 0) gpu.push_back(timings.Gpu);
    }
    co_await Wait::NextFrame();
  }
  // Divides by the time that really passed, since the last frame usually ends after the limit: 300
  // frames in 5.02 s give 59.8 fps.
  const double rate = double(Time::Frame() - startFrame) / (Time::Now(Clock::Real) - startTime);
  const std::string device = Render::Port().DeviceName();
  const bool gpuIsSilent = !frame.empty() && gpu.empty();
  Log::Info("{} {} ({}), {}x{}, {:.1f} fps (target {})\nframe {}\nmain thread {}\nGPU {}", LogPrefix,
            device.empty() ? "no graphics card" : device, device.empty() ? "none" : "OpenGL", Screen::Size().X,
            Screen::Size().Y, rate, Render::Quality().FramesPerSecond, Describe(frame), Describe(mainThread),
            gpuIsSilent ? "n/a: the device reports no GPU time (GLES needs EXT_disjoint_timer_query)" : Describe(gpu));
}
}  // namespace FrameTimingProbe

DEBUG_COMMAND(&FrameTimingProbe::Measure,
              {.Name = "frame-timing",
               .Description = "Measure the frame rate and the times of the processor and the graphics card",
               .Options = {{"seconds"}, {"delay", "0"}}});
