// How long single frames take: players feel the slow ones, which a mean hides.
#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/core/frame_loop.hpp"

class FrameTimes {
 public:
  void Step() {
    const auto start = std::chrono::steady_clock::now();
    FrameLoop::Step();
    const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    _milliseconds.push_back(taken.count());
  }
  size_t Count() const { return _milliseconds.size(); }

  void Report(benchmark::State& state) {
    std::ranges::sort(_milliseconds);
    state.counters["median_ms"] = _milliseconds.at(Count() / 2);
    state.counters["p99_ms"] = _milliseconds.at(Count() * 99 / 100);
    state.counters["worst_ms"] = _milliseconds.back();
  }

 private:
  std::vector<double> _milliseconds;
};
