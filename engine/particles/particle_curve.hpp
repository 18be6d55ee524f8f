// A number that differs from particle to particle, or changes with time.
//
// In files: `3`; `[2, 3]` for a random number between two; `[[0, 1], [1, 0]]` for a curve; `{"low": …, "high": …}` for
// a random value between two curves. The last form can also have `"times": 5`, which multiplies the values. Without
// "low" it is a single curve.
#pragma once
#include "engine/math/curve.hpp"

enum class ParticleCurveMode : uint8_t { Constant, BetweenConstants, Curve, BetweenCurves };

struct ParticleCurve {
  ParticleCurveMode Mode = ParticleCurveMode::Constant;
  float Min = 0, Max = 0;  // a single constant is stored in Max
  float Multiplier = 1;    // of the curves, not of the constants
  Curve Low, High;         // a single curve is stored in High

  ParticleCurve() = default;
  ParticleCurve(float constant) : Min(constant), Max(constant) {}
  ParticleCurve(float min, float max) : Mode(ParticleCurveMode::BetweenConstants), Min(min), Max(max) {}
  ParticleCurve(Curve curve, float multiplier = 1)
      : Mode(ParticleCurveMode::Curve), Multiplier(multiplier), High(std::move(curve)) {}

  // Both from 0 to 1; chance is a random number.
  float At(float time, float chance) const {
    if (Mode == ParticleCurveMode::Constant) return Max;
    if (Mode == ParticleCurveMode::BetweenConstants) return LerpUnclamped(Min, Max, chance);
    return OfCurves(time, chance);
  }

  float Highest() const;  // the highest constant, or the highest value at the curves' keys

  ParticleCurve& operator*=(float factor) {  // whatever its mode
    Min *= factor;
    Max *= factor;
    Multiplier *= factor;
    return *this;
  }
  friend bool operator==(const ParticleCurve&, const ParticleCurve&) = default;

 private:
  float OfCurves(float time, float chance) const;
};
void ReadValue(ParticleCurve& to, const JsonNode& from, DataReader& reader);
void WriteValue(const ParticleCurve& from, DataWriter& writer);
