// Values that follow a goal softly, the same at every frame rate.
#pragma once
#include <cmath>

#include "engine/math/vector.hpp"

// The share of its distance to a goal that a value covers in `seconds`; after 1 / `rate` seconds it is 63 %:
// `value = Lerp(value, goal, DampedShare(8, seconds))`.
inline float DampedShare(float rate, float seconds) { return 1 - std::exp(-rate * seconds); }

// Returns the next value on the way to a goal. From rest it starts gently, doesn't overshoot a goal that stands still,
// and covers 59 % of the distance in `smoothTime`. For numbers and vectors; the caller keeps `velocity` from one step
// to the next.
template <class V> V SmoothDamp(V current, V goal, V& velocity, float smoothTime, float seconds) {
  const float rate = 2 / std::max(smoothTime, 1e-4f), decay = std::exp(-rate * seconds);
  const V offset = current - goal, drift = (velocity + offset * rate) * seconds;
  velocity = (velocity - drift * rate) * decay;
  return goal + (offset + drift) * decay;
}

// A weight on a spring, for what should swing: a lean, a bounce.
template <class V = float> struct Spring {
  V Value{}, Velocity{};

  // `frequency` is in swings a second. With a `dampingRatio` below 1 it swings past the goal; from 1 on it doesn't.
  void Step(V goal, float frequency, float dampingRatio, float seconds) {
    constexpr float LongestStep = 1.f / 240;
    const float rate = 2 * Pi * frequency;
    const int steps = CeilToInt(seconds / LongestStep);
    for (int i = 0; i < steps; ++i) {
      const float step = seconds / float(steps), pull = rate * rate * step;
      Velocity = (Velocity + (goal - Value) * pull) * (1 / (1 + 2 * dampingRatio * rate * step + pull * step));
      Value = Value + Velocity * step;
    }
  }
};
