// The timing of the long press on a summon skill that recalls its summons: they die.
#pragma once
#include "engine/math/scalar.hpp"

class SummonRecallHold {
 public:
  enum class Stage { None, Ring, Recall };  // a tap; the ring is filling; held long enough

  static constexpr float RingDelay = 0.15f, RecallDelay = 1, HintSeconds = 4.5f;
  static constexpr Stage StageAt(float held) {
    return held >= RecallDelay ? Stage::Recall : held >= RingDelay ? Stage::Ring : Stage::None;
  }
  static constexpr float Fill(float held) { return InverseLerp(RingDelay, RecallDelay, held); }  // of the ring

  bool IsRunning() const { return _isRunning; }
  float HeldAt(double now) const { return float(now - _start); }

  void Begin(double now) {
    _start = now;
    _recalled = false;
    _isRunning = true;
  }
  Stage Tick(double now) {  // returns Recall only once
    if (!_isRunning || _recalled) return Stage::None;
    const Stage stage = StageAt(HeldAt(now));
    _recalled = stage == Stage::Recall;
    return stage;
  }
  Stage End(double now) {
    if (!_isRunning) return Stage::None;
    _isRunning = false;
    return _recalled ? Stage::Recall : StageAt(HeldAt(now));
  }

 private:
  double _start = 0;
  bool _recalled = false, _isRunning = false;
};
