#include "engine/math/curve.hpp"

#include <algorithm>
#include <array>

namespace {
float Inside(float time, float start, float length, CurveEnd end) {
  if (end == CurveEnd::Hold || length <= 0) return std::clamp(time, start, start + length);
  float turn = Repeat(time - start, end == CurveEnd::PingPong ? length * 2 : length);
  return start + (turn > length ? length * 2 - turn : turn);
}

float SlopeBetween(const CurveKey& a, const CurveKey& b) {
  return b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;
}
}  // namespace

float Curve::operator()(float time) const {
  if (Keys.empty()) return 0;
  float start = StartTime(), end = EndTime();
  if (time < start || time > end) time = Inside(time, start, end - start, time < start ? Before : After);
  auto next = std::ranges::upper_bound(Keys, time, {}, &CurveKey::Time);
  if (next == Keys.begin()) return next->Value;
  if (next == Keys.end()) return Keys.back().Value;
  const CurveKey &a = next[-1], &b = *next;
  float length = b.Time - a.Time, t = (time - a.Time) / length, u = 1 - t;
  return u * u * (1 + 2 * t) * a.Value + t * t * (1 + 2 * u) * b.Value +
         t * u * length * (u * a.SlopeOut - t * b.SlopeIn);
}

Curve Curve::Straight(std::span<const Vec2> points) {
  Curve curve;
  for (Vec2 point : points) curve.Keys.push_back({point.X, point.Y});
  auto& keys = curve.Keys;
  for (size_t i = 1; i < keys.size(); ++i) keys[i - 1].SlopeOut = keys[i].SlopeIn = SlopeBetween(keys[i - 1], keys[i]);
  return curve;
}
Curve Curve::Linear(float startTime, float start, float endTime, float end) {
  return Straight(std::array{Vec2{startTime, start}, Vec2{endTime, end}});
}
Curve Curve::Constant(float value, float startTime, float endTime) { return Linear(startTime, value, endTime, value); }
