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

  double Share(double ofFrames) {  // the milliseconds that so many of them stay within
    std::ranges::sort(_milliseconds);
    return _milliseconds.at(std::min(size_t(ofFrames * double(Count())), Count() - 1));
  }

  void Report(benchmark::State& state) {
    state.counters["median_ms"] = Share(0.5);
    state.counters["p99_ms"] = Share(0.99);
    state.counters["worst_ms"] = Share(1);
  }

 private:
  std::vector<double> _milliseconds;
};
