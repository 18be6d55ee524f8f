// Measures the longest frames of a run (except in loading screens), the memory that it takes, and what the graphics
// card holds, for `tools/scenarios --frames`.
#include <sys/resource.h>
#include <unistd.h>

#include <ctime>
#include <fstream>

#include "engine/core/workers.hpp"
#include "engine/render/card_memory.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/screenshot.hpp"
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
  static constexpr int DrawnEvery = 30;
  bool IsOn = false;
  int Frames = 0, AboveLimit = 0;
  double Start = 0, Drivers = 0;  // in ms; Drivers: the time of automated play since Start
  int Driving = 0;                // how many nested DriversWork objects exist
  std::vector<SlowFrame> Longest;
  long MostAnonymous = 0;  // megabytes
  long LeastAnonymous = std::numeric_limits<long>::max();
  bool IsForScreenshots = false;  // whether the run itself draws only frames with a screenshot
} watch;

long AnonymousMegabytes() {  // memory that isn't a copy of a file, so the system can't drop it
  long size = 0, resident = 0, ofFiles = 0;
  std::ifstream("/proc/self/statm") >> size >> resident >> ofFiles;
  return (resident - ofFiles) * sysconf(_SC_PAGESIZE) >> 20;
}

double WorkOfThisThread() {  // CPU time in milliseconds, so that other programs don't count
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

void NoteMemory() {
  const DriversWork work;
  const long now = AnonymousMegabytes();
  watch.MostAnonymous = std::max(watch.MostAnonymous, now);
  watch.LeastAnonymous = std::min(watch.LeastAnonymous, now);
}

// Returns the lowest reading since the last call: a single one may include what was just being loaded or drawn.
long LeastMegabytes() {
  return std::min(AnonymousMegabytes(), std::exchange(watch.LeastAnonymous, FrameWatch().LeastAnonymous));
}

void NoteFrame() {
  if (!watch.IsOn) return;
  Workers::Finish();  // the game may run faster than real time, but the workers don't
  const double now = WorkOfThisThread();
  const double spent = now - std::exchange(watch.Start, now) - std::exchange(watch.Drivers, 0);
  NoteMemory();
  // Draws some frames, so that the graphics memory is used as in a player's game. These frames aren't counted, since a
  // software renderer takes longer than a player's graphics card.
  const bool wasDrawn = watch.IsForScreenshots && !Render::ScreenIsForScreenshots;
  if (watch.IsForScreenshots) Render::ScreenIsForScreenshots = Time::Frame() % FrameWatch::DrawnEvery != 0;
  if (wasDrawn || Settling::IsLoadingScreenShown()) return;
  ++watch.Frames;
  watch.AboveLimit += spent > FrameWatch::Limit;
  auto& longest = watch.Longest;
  if (longest.size() == FrameWatch::Kept && longest.back().Milliseconds >= spent) return;
  if (longest.size() == FrameWatch::Kept) longest.pop_back();
  longest.insert(std::ranges::lower_bound(longest, spent, std::greater(), &SlowFrame::Milliseconds),
                 {spent, Time::Now(Clock::Unscaled)});
}
const FrameSystem noteFrame{Phase::Posted, -1000, &NoteFrame};

// Begins to measure. From now on loads are spread over several frames, as in a window, so two runs may differ.
void WatchFrames() {
  FrameLoop::SetRepeatable(false);
  const bool isForScreenshots = watch.IsForScreenshots || Render::ScreenIsForScreenshots;
  watch = {.IsOn = true, .Start = WorkOfThisThread(), .Driving = watch.Driving, .IsForScreenshots = isForScreenshots};
}

std::string TellFrames() {
  std::string text = fmt::format("{} of {} frames above {} ms", watch.AboveLimit, watch.Frames, FrameWatch::Limit);
  for (const SlowFrame& frame : watch.Longest)
    text += fmt::format(", {:.1f} at {:.1f} s", frame.Milliseconds, frame.At);
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  text += fmt::format("; anonymous {} MB, at most {}, {} with the program's files", AnonymousMegabytes(),
                      watch.MostAnonymous, usage.ru_maxrss / 1024);
  auto held = [](CardUse use) { return CardMemory::Held(use) >> 20; };
  if (Render::Port().DeviceName().empty()) return text;
  return text + fmt::format("; the graphics card holds textures {} MB, surfaces {}, buffers {}",
                            held(CardUse::Textures), held(CardUse::Surfaces), held(CardUse::Buffers));
}
}  // namespace

DriversWork::DriversWork() : _start(watch.IsOn && watch.Driving == 0 ? WorkOfThisThread() : 0) { ++watch.Driving; }
DriversWork::~DriversWork() {
  if (--watch.Driving == 0 && _start > 0) watch.Drivers += WorkOfThisThread() - _start;
}

DEBUG_COMMAND(&WatchFrames, {.Name = "frames.watch", .Description = "Begin to note the longest frames"});
DEBUG_COMMAND(
    &LeastMegabytes,
    {.Name = "memory",
     .Description = "Megabytes that are no copy of a file: the least in all watched frames since it was asked"});
DEBUG_COMMAND(&TellFrames, {.Name = "frames.tell", .Description = "Print the longest frames since, and the memory"});
