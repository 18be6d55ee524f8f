// A timer to be checked regularly: IsFired returns whether enough game time has passed since it last fired.
#pragma once
#include "engine/core/time.hpp"

class UpdateTimer {
 public:
  explicit UpdateTimer(bool autoReset = true) : _autoReset(autoReset) {}

  // Returns whether more than `rate` seconds have passed. If so, and with `autoReset`, the count starts again.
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
