/*
 * Measures a frame with 1,000 waiting routines, and the raising of an event with three handlers.
 * In the first benchmark each routine wakes in every frame, in the second none does, so the two
 * together show what waking costs beyond the mere wait.
 */
#include <benchmark/benchmark.h>

#include "engine/core/core.hpp"

namespace {
struct Hero : Entity {
  long Hp = 0;
  void OnHit(int damage) { Hp -= damage; }
  Task<> Rest() {
    for (;;) {
      co_await Wait::NextFrame(this);
      ++Hp;
    }
  }
  // A billion seconds are more than 31 years, so the wait outlasts the benchmark.
  Task<> Sleep() { co_await Wait::Seconds(1e9, this); }
};
}  // namespace

static void ResumeAWaitingRoutine(benchmark::State& state) {
  std::vector<std::unique_ptr<Hero>> heroes(1000);
  for (auto& hero : heroes) {
    hero = std::make_unique<Hero>();
    hero->Rest().Detach();
  }
  for (auto _ : state) FrameLoop::Step();
  // Counts routines instead of frames, so the reported rate is that of single wake-ups.
  state.SetItemsProcessed(state.iterations() * 1000);
  heroes.clear();
  FrameLoop::End();
}
BENCHMARK(ResumeAWaitingRoutine);

static void LookAtASleepingRoutine(benchmark::State& state) {
  std::vector<std::unique_ptr<Hero>> heroes(1000);
  for (auto& hero : heroes) {
    hero = std::make_unique<Hero>();
    hero->Sleep().Detach();
  }
  for (auto _ : state) FrameLoop::Step();
  state.SetItemsProcessed(state.iterations() * 1000);
  heroes.clear();
  FrameLoop::End();
}
BENCHMARK(LookAtASleepingRoutine);

static void RaiseWithThreeHandlers(benchmark::State& state) {
  Hero hero;
  Event<int> hit;
  for (int i = 0; i < 3; ++i) hit.Add(&hero, &Hero::OnHit);
  for (auto _ : state) hit.Raise(1);
}
BENCHMARK(RaiseWithThreeHandlers);
