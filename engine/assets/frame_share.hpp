// The part of a frame that loading may take.
#pragma once
#include <chrono>

#include "engine/assets/assets.hpp"

// `if (share.IsSpent()) co_await share.Renew();` between pieces of work. Repeatable runs do everything at once.
class FrameShare : public Entity {
 public:
  bool IsSpent() const {
    constexpr double Milliseconds[]{1, 2, 4, 1000};
    const std::chrono::duration<double, std::milli> spent = Clock::now() - _start;
    return !FrameLoop::Repeatable() && spent.count() > Milliseconds[int(Assets::Priority())];
  }
  Task<> Renew() {
    co_await Wait::To(Phase::Update);
    _start = Clock::now();
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point _start = Clock::now();
};
