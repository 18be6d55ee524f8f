// Says when so many seconds of game time have gone by.
#pragma once
#include "engine/core/time.hpp"

class UpdateTimer {
 public:
  explicit UpdateTimer(bool autoReset = true) : _autoReset(autoReset) {}

  // Whether more than `rate` seconds have passed. With `autoReset` a yes starts the count anew.
  bool IsFired(double rate) {
    const bool fired = Time::Now() > _lastFireAt + rate;
    if (fired && _autoReset) Reset();
    return fired;
  }
  void Reset() { _lastFireAt = Time::Now(); }

 private:
  double _lastFireAt = Time::Now();
  bool _autoReset;
};
