// The longest frames of a run, outside of loading screens, and the memory that it took. `tools/scenarios --frames`
// asks.
#include <sys/resource.h>

#include <ctime>

#include "engine/core/workers.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/settling.hpp"
#include "game/devtools/remote/slow_frames.hpp"

namespace {
struct SlowFrame {
  double Milliseconds = 0, At = 0;
};
struct FrameWatch {
  static constexpr double Limit = 8;
  static constexpr size_t Kept = 5;
  bool IsOn = false;
  int Frames = 0, AboveLimit = 0;
  double Start = 0, Drivers = 0;  // the drivers' work since then
  int Driving = 0;                // how many of them work now, one within the other
  std::vector<SlowFrame> Longest;
} watch;

double WorkOfThisThread() {  // in milliseconds, whatever else the machine does
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

void NoteFrame() {
  if (!watch.IsOn) return;
  Workers::Finish();  // the game's time runs faster than theirs
  const double now = WorkOfThisThread();
  const double spent = now - std::exchange(watch.Start, now) - std::exchange(watch.Drivers, 0);
  if (Settling::IsLoadingScreenShown()) return;
  ++watch.Frames;
  watch.AboveLimit += spent > FrameWatch::Limit;
  auto& longest = watch.Longest;
  if (longest.size() == FrameWatch::Kept && longest.back().Milliseconds >= spent) return;
  if (longest.size() == FrameWatch::Kept) longest.pop_back();
  longest.insert(std::ranges::lower_bound(longest, spent, std::greater(), &SlowFrame::Milliseconds),
                 {spent, Time::Now(Clock::Unscaled)});
}
const FrameSystem noteFrame{Phase::Posted, -1000, &NoteFrame};

// Loads take as little of each frame as they do in a window, so that two runs may differ.
void WatchFrames() {
  FrameLoop::SetRepeatable(false);
  watch = {.IsOn = true, .Start = WorkOfThisThread(), .Driving = watch.Driving};
}

std::string TellFrames() {
  std::string text = fmt::format("{} of {} frames above {} ms", watch.AboveLimit, watch.Frames, FrameWatch::Limit);
  for (const SlowFrame& frame : watch.Longest)
    text += fmt::format(", {:.1f} at {:.1f} s", frame.Milliseconds, frame.At);
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return text + fmt::format("; at most {} MB", usage.ru_maxrss / 1024);
}
}  // namespace

DriversWork::DriversWork() : _start(watch.IsOn && watch.Driving == 0 ? WorkOfThisThread() : 0) { ++watch.Driving; }
DriversWork::~DriversWork() {
  if (--watch.Driving == 0 && _start > 0) watch.Drivers += WorkOfThisThread() - _start;
}

DEBUG_COMMAND(&WatchFrames, {.Name = "frames.watch", .Description = "Begin to note the longest frames"});
DEBUG_COMMAND(&TellFrames, {.Name = "frames.tell", .Description = "Print the longest frames since, and the memory"});
