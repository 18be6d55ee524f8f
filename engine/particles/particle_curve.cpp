/*
 * Evaluates curves for a particle and converts them from and to the forms in files. At, in the
 * header, deals with constants itself and calls OfCurves for the rest; ReadValue picks the mode
 * from the shape of the JSON.
 */
#include "engine/particles/particle_curve.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

float ParticleCurve::OfCurves(float time, float chance) const {
  float high = High(time);
  return Multiplier * (Mode == ParticleCurveMode::BetweenCurves ? LerpUnclamped(Low(time), high, chance) : high);
}

float ParticleCurve::Highest() const {
  if (Mode == ParticleCurveMode::Constant) return Max;
  if (Mode == ParticleCurveMode::BetweenConstants) return std::max(Min, Max);
  // Starts at 0, so curves whose keys are all negative give 0.
  float highest = 0;
  for (auto* curve : {&Low, &High})
    for (auto& key : curve->Keys) highest = std::max(highest, key.Value * Multiplier);
  return highest;
}

namespace {
struct WholeParticleCurve {
  std::optional<Curve> Low;
  Curve High;
  float Times = 1;
  void Describe(Fields& f) {
    f("low", Low);
    f("high", High);
    f("times", Times);
  }
};
}  // namespace

void ReadValue(ParticleCurve& to, const JsonNode& from, DataReader& reader) {
  if (auto number = from.Number()) {
    to = float(*number);
    return;
  }
  if (from.Kind() == JsonKind::Object) {
    WholeParticleCurve read;
    reader.Read(read, from);
    // Starts as a single curve; "low" turns it into a pair.
    to = ParticleCurve(std::move(read.High), read.Times);
    if (read.Low) {
      to.Mode = ParticleCurveMode::BetweenCurves;
      to.Low = std::move(*read.Low);
    }
    return;
  }
  bool hasKeys = false;
  // The last item decides: [[0, 1], [1, 0]] holds lists and is a curve, [2, 3] holds numbers and
  // is a range.
  if (from.Kind() == JsonKind::List) from.Items([&](const JsonNode& item) { hasKeys = item.Kind() == JsonKind::List; });
  if (hasKeys) {
    Curve curve;
    reader.Read(curve, from);
    to = std::move(curve);
  } else {
    Vec2 ends;
    reader.Read(ends, from);
    to = {ends.X, ends.Y};
  }
}

void WriteValue(const ParticleCurve& from, DataWriter& writer) {
  if (from.Mode == ParticleCurveMode::Constant) {
    writer.Json.Value(from.Max);
    return;
  }
  if (from.Mode == ParticleCurveMode::BetweenConstants) {
    writer.Write(Vec2{from.Min, from.Max});
    return;
  }
  // Even a single curve is written as an object, since a bare list of keys has no place for
  // Multiplier.
  WholeParticleCurve whole{{}, from.High, from.Multiplier};
  if (from.Mode == ParticleCurveMode::BetweenCurves) whole.Low = from.Low;
  writer.Write(whole);
}
