// A number that differs from particle to particle, or changes with time.
//
// In files: `3`; `[2, 3]` for anything between them; `[[0, 1], [1, 0]]` for a curve; `{"low": …, "high": …, "times":
// 5}` for anything between two curves, or one curve that is multiplied.
#pragma once
#include "engine/math/curve.hpp"

enum class ParticleCurveMode : uint8_t { Constant, BetweenConstants, Curve, BetweenCurves };

struct ParticleCurve {
  ParticleCurveMode Mode = ParticleCurveMode::Constant;
  float Min = 0, Max = 0;  // the constants; of a single one Max counts
  float Multiplier = 1;    // of the curves alone
  Curve Low, High;         // of a single curve High counts

  ParticleCurve() = default;
  ParticleCurve(float constant) : Min(constant), Max(constant) {}
  ParticleCurve(float min, float max) : Mode(ParticleCurveMode::BetweenConstants), Min(min), Max(max) {}
  ParticleCurve(Curve curve, float multiplier = 1)
      : Mode(ParticleCurveMode::Curve), Multiplier(multiplier), High(std::move(curve)) {}

  // Time and chance go from 0 to 1.
  float At(float time, float chance) const {
    if (Mode == ParticleCurveMode::Constant) return Max;
    if (Mode == ParticleCurveMode::BetweenConstants) return LerpUnclamped(Min, Max, chance);
    return OfCurves(time, chance);
  }

  float Highest() const;  // that it may give, as far as its keys tell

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
