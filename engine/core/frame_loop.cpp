#include "engine/core/frame_loop.hpp"

#include <algorithm>
#include <array>
#include <cassert>
#include <stdexcept>

#include "engine/core/wait.hpp"

namespace {
constexpr size_t PhaseCount = size_t(Phase::Drawing) + 1;

struct System {
  int Order;
  void (*Run)();
};
std::vector<System>& SystemsOf(Phase phase) {
  static auto& all = *new std::array<std::vector<System>, PhaseCount>;
  return all[size_t(phase)];
}

double fixedTimeLeft = 0;
}  // namespace

struct FrameLoop::Sleeper {
  Waiting Routine;
  Wait::Turn* Turn;  // lives in the routine's coroutine frame
};

// Made after Entity::Graves, so that at exit End runs first and dead entities are freed after that.
std::vector<FrameLoop::Sleeper>& FrameLoop::Queue(Phase phase) {
  using All = std::array<std::vector<Sleeper>, PhaseCount>;
  static auto& all = []() -> auto& {
    Entity::PrepareExit();
    std::atexit(End);
    return *new All;
  }();
  return all[size_t(phase)];
}

void Detail::PrepareFrameLoop() { FrameLoop::Queue(Phase::Update); }

void Time::SetScale(double scale) {
  if (!(scale >= 0)) throw std::invalid_argument("time can't run backwards");
  _scale = scale;
}

FrameSystem::FrameSystem(Phase phase, int order, void (*run)()) {
  auto& all = SystemsOf(phase);
  all.insert(std::ranges::upper_bound(all, order, {}, &System::Order), {order, run});
}

void FrameLoop::Enqueue(Phase phase, std::coroutine_handle<> routine, Wait::Turn* turn) {
  Queue(phase).push_back({Waiting(routine.address()), turn});
}

// Resumes the routines whose waits are over. A wait that begins meanwhile is first checked when the phase runs again. A
// resumed routine may add to the queue, which can move the entries in memory.
void FrameLoop::Wake(Phase phase) {
  auto& all = Queue(phase);
  size_t count = all.size(), kept = 0;
  for (size_t i = 0; i < count; ++i) {
    if (all[i].Turn->Due())
      Resume(std::move(all[i].Routine));
    else if (kept++ != i)
      all[kept - 1] = std::move(all[i]);
  }
  if (kept < count) all.erase(all.begin() + ptrdiff_t(kept), all.begin() + ptrdiff_t(count));
}

void FrameLoop::Run(Phase phase) {
  Wake(phase);
  for (auto& system : SystemsOf(phase)) Guarded(system.Run);
}

void FrameLoop::Step(double seconds, double realSeconds) {
  assert(!_stepping && "a frame within a frame: await the task instead of stepping until it is done");
  assert(seconds >= 0);
  _stepping = true;
  ++Time::_frame;
  const double lengths[] = {seconds * Time::_scale, seconds, realSeconds};
  for (int clock = 0; clock < 3; ++clock) Time::_now[clock] += Time::_delta[clock] = lengths[clock];

  Run(Phase::Posted);
  Run(Phase::Input);
  Run(Phase::PreUpdate);
  Run(Phase::FirstFrame);
  fixedTimeLeft += lengths[0];
  for (; fixedTimeLeft >= Time::FixedStep - 1e-9; fixedTimeLeft -= Time::FixedStep) {
    Time::_delta[0] = Time::FixedStep;
    Run(Phase::FixedStep);
  }
  Time::_delta[0] = lengths[0];
  Run(Phase::Update);
  Run(Phase::Tweens);
  Run(Phase::Animation);
  Run(Phase::LateUpdate);
  Run(Phase::Cameras);
  Run(Phase::Layout);
  Run(Phase::FrameEnd);
  Run(Phase::Destruction);
  Run(Phase::Drawing);

  Detail::Outcome::CancelOrphans();
  Entity::FreeDead();
  _stepping = false;
}

void FrameLoop::End() {
  for (int i = 0; i < 100; ++i) {  // repeated, since the clean-up of a routine may start new waits
    std::vector<std::vector<Sleeper>> sleepers;
    for (size_t phase = 0; phase < PhaseCount; ++phase) sleepers.push_back(std::exchange(Queue(Phase(phase)), {}));
    auto doubtful = std::exchange(Detail::Outcome::Doubtful(), {});
    for (auto& outcome : doubtful) auto dropped = std::exchange(outcome->Awaiters, {});
  }
  Entity::FreeDead();
}
