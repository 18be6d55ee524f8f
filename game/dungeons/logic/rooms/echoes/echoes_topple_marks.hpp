// When a statue of the quarry wakes or falls: the hero cuts its stake, comes near, or strikes it.
#pragma once

struct EchoesToppleMarks {
  static constexpr int Statues = 8;
  static constexpr float HoldSeconds = 1;   // of work at the stake, which cut the rope
  static constexpr float HoldReach = 2.5f;  // metres, as below
  static constexpr float WakeDistance = 4;

  static constexpr bool HoldDone(float held) { return held >= HoldSeconds; }
  static constexpr bool HoldBroken(float distance) { return distance > HoldReach; }
  static constexpr bool WakesAt(float distance) { return distance <= WakeDistance; }
  static constexpr bool InRange(int statue) { return statue >= 0 && statue < Statues; }
  static constexpr bool WakesOnHit(bool armed, bool managed, bool byHero) { return byHero && (armed || managed); }
};
