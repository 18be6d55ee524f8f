// When particles are emitted and how many, and the clock for it.
#pragma once
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/particles/particle_curve.hpp"
#include "engine/core/quick_random.hpp"

class Fields;

struct ParticleBurst {
  float Time = 0;           // after the start of each round, in seconds
  ParticleCurve Count = 1;  // rounded to the nearest whole number
  int Cycles = 1;           // how often; 0: to the end of the round
  float Interval = 0.01f;   // between the cycles
  float Probability = 1;    // of each cycle
  void Describe(Fields& f);
};

struct ParticleEmission {
  bool Enabled = true;
  ParticleCurve RateOverTime = 0;      // particles a second
  ParticleCurve RateOverDistance = 0;  // particles for each metre that the object moves
  std::vector<ParticleBurst> Bursts;
  void Describe(Fields& f);
};

class EmissionClock {
 public:
  void Start(float delay);
  void Stop() { _runs = false; }
  bool Runs() const { return _runs; }
  float Share() const { return _share; }  // of the round that has passed

  struct Step {
    float Seconds, Metres;  // how long it takes, and how far the object moves in it
    float Duration;         // of a round
    bool Loops;
  };
  // Advances by one step. Calls `birth` for each new particle, with the seconds from its birth to the end of the step.
  void Advance(const ParticleEmission& emission, const Step& step, QuickRandom& random,
               FunctionRef<void(float ago)> birth);

 private:
  struct Span {
    float From, To;  // seconds since the start of the round
    float Left;      // seconds of the step that are left after it
  };
  void EmitIn(const Span& span, const ParticleEmission& emission, const Step& step, QuickRandom& random,
              FunctionRef<void(float ago)> birth);
  static void EmitEvenly(float& owed, float due, const Span& span, FunctionRef<void(float ago)> birth);

  bool _runs = false;
  float _delay = 0, _time = 0, _share = 0, _chance = 0;
  float _owedByTime = 0, _owedByDistance = 0;  // fractions of a particle that are still to be emitted
};
