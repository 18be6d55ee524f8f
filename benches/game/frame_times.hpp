// How long single frames take: players feel the slow ones, which a mean hides.
#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <vector>

#include "engine/core/frame_loop.hpp"

inline double OwnMilliseconds() {  // the CPU time of this thread, whatever else the machine does
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

class FrameTimes {
 public:
  void Step() {
    const double start = OwnMilliseconds();
    FrameLoop::Step();
    _milliseconds.push_back(OwnMilliseconds() - start);
  }
  size_t Count() const { return _milliseconds.size(); }

  double Share(double ofFrames) {  // returns the milliseconds that this share of the frames stays within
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
