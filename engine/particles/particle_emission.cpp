/*
 * Decides when particles are born as time advances in steps. Advance cuts each step at the ends of
 * rounds and hands the pieces to EmitIn, which turns rates and bursts into calls of `birth`. Until
 * Start has been called, Advance emits nothing.
 */
#include "engine/particles/particle_emission.hpp"

#include "engine/data/fields.hpp"

void ParticleBurst::Describe(Fields& f) {
  f("time", Time);
  f("count", Count);
  f("cycles", Cycles);
  f("interval", Interval);
  f("probability", Probability);
}

void ParticleEmission::Describe(Fields& f) {
  f("enabled", Enabled);
  f("rateOverTime", RateOverTime);
  f("rateOverDistance", RateOverDistance);
  f("bursts", Bursts);
}

void EmissionClock::Start(float delay) {
  *this = {};
  _runs = true;
  _delay = delay;
}

void EmissionClock::Advance(const ParticleEmission& emission, const Step& step, QuickRandom& random,
                            FunctionRef<void(float ago)> birth) {
  // The shortest duration of a round, in seconds. The rest of a step is dropped if it is less than a hundredth of that.
  constexpr float Shortest = 1e-3f;
  const float duration = std::max(step.Duration, Shortest);
  // What the delay leaves of this step is used at once.
  float left = step.Seconds - _delay;
  _delay = std::max(_delay - step.Seconds, 0.f);
  while (_runs && left > Shortest / 100) {
    if (_time == 0) _chance = random.Share();
    // With a duration of 1, a step of 0.25 at 0.9 gives 0.9 to 1 with 0.15 left, then 0 to 0.15 of
    // the next round.
    Span span{_time, std::min(_time + left, duration), 0};
    left -= span.To - span.From;
    span.Left = std::max(left, 0.f);
    if (emission.Enabled) EmitIn(span, emission, step, random, birth);
    _time = span.To;
    if (_time < duration) break;
    _time = 0;
    _runs = step.Loops;
  }
}

void EmissionClock::EmitIn(const Span& span, const ParticleEmission& emission, const Step& step, QuickRandom& random,
                           FunctionRef<void(float ago)> birth) {
  const float length = span.To - span.From;
  _share = span.From / std::max(step.Duration, 1e-3f);
  EmitEvenly(_owedByTime, emission.RateOverTime.At(_share, _chance) * length, span, birth);
  EmitEvenly(_owedByDistance, emission.RateOverDistance.At(_share, _chance) * step.Metres * length / step.Seconds, span,
             birth);
  for (auto& burst : emission.Bursts) {
    const float interval = std::max(burst.Interval, 1e-3f);
    int first = std::max(CeilToInt((span.From - burst.Time) / interval), 0);
    // Starts one cycle early in case the division was rounded up; the check against From drops it
    // before it draws a random number. A cycle exactly at To is left to the next span of the
    // round, so none fires twice.
    for (int i = std::max(first - 1, 0); burst.Cycles <= 0 || i < burst.Cycles; ++i) {
      float time = burst.Time + float(i) * interval;
      if (time >= span.To) break;
      if (time < span.From || random.Share() >= burst.Probability) continue;
      for (int count = RoundToInt(burst.Count.At(_share, random.Share())); count > 0; --count)
        birth(span.Left + span.To - time);
    }
  }
}

// Births lie where the running sum passes whole numbers. With 0.5 owed and 2 due in 1 s the sum is
// 2.5: two births, 0.75 s and 0.25 s before the end of the span, and 0.5 stays owed.
void EmissionClock::EmitEvenly(float& owed, float due, const Span& span, FunctionRef<void(float ago)> birth) {
  if (!(due > 0)) return;
  const float sum = owed + due;
  const int count = FloorToInt(sum + 1e-4f);  // rounding makes the sum of many steps a little too small
  for (int i = 1; i <= count; ++i) birth(span.Left + (span.To - span.From) * std::max(sum - float(i), 0.f) / due);
  owed = sum - float(count);
}
