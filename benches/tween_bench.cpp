#include <benchmark/benchmark.h>

#include "engine/tween/tweens.hpp"

namespace {
void AFrameOfTweens(benchmark::State& state) {
  Entity owner;
  float sum = 0;
  for (int i = 0; i < state.range(0); ++i)
    Tweens::Value(&owner, 0.f, 1.f, 1, [&sum](float value) { sum += value; }).Yoyo();
  for (auto _ : state) FrameLoop::Step();
  benchmark::DoNotOptimize(sum);
  Tweens::KillAll(&owner);
}
BENCHMARK(AFrameOfTweens)->Arg(0)->Arg(1000);
}  // namespace
