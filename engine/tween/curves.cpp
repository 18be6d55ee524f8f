#include "engine/tween/curves.hpp"

#include <algorithm>
#include <stdexcept>

float Punched(float t, int swings, float elasticity) {
  if (t <= 0 || t >= 1 || swings < 1) return 0;
  float at = t * float(swings), swing = std::floor(at);
  return std::sin((at - swing) * Pi) * (1 - swing / float(swings)) * (int(swing) % 2 ? -elasticity : 1);
}

float Tremor::At(float t, float strength, int axis) const {
  if (t <= 0 || t >= 1 || Swings < 1) return 0;
  auto turningPoint = [&](int swing) {  // always the same for one number, so that the shaking may run backwards
    if (swing == 0 || swing > Swings) return 0.f;
    uint32_t hash = (Seed * 1000 + uint32_t(swing * 3 + axis)) * 0x9E3779B1u;
    hash = (hash ^ hash >> 15) * 0x85EBCA6Bu;
    float anywhere = float((hash ^ hash >> 13) >> 8) / float(1 << 23) - 1, even = swing % 2 ? 1.f : -1.f;
    return Lerp(even, anywhere, Randomness / 90) * (FadesOut ? 1 - float(swing - 1) / float(Swings) : 1);
  };
  float at = t * float(Swings + 1), part = at - std::floor(at);
  return strength * Lerp(turningPoint(int(at)), turningPoint(int(at) + 1), part * part * (3 - 2 * part));
}

SmoothPath::SmoothPath(std::vector<Vec3> points) : _points(std::move(points)), _lengths{0} {
  if (_points.empty()) throw std::invalid_argument("a path without points");
  for (size_t i = 1; i <= (_points.size() - 1) * Pieces; ++i)
    _lengths.push_back(_lengths.back() + Distance(Between(float(i - 1) / Pieces), Between(float(i) / Pieces)));
}

Vec3 SmoothPath::Between(float point) const {
  int count = int(_points.size()), i = std::clamp(int(point), 0, std::max(0, count - 2));
  if (count == 1) return _points[0];
  auto get = [&](int k) {  // beyond the ends it goes straight on
    return k < 0 ? _points[0] * 2 - _points[1] : k >= count ? _points[count - 1] * 2 - _points[count - 2] : _points[k];
  };
  Vec3 a = get(i - 1), b = get(i), c = get(i + 1), d = get(i + 2);
  float t = point - float(i);
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

Vec3 SmoothPath::At(float t) const {
  float way = Clamp01(t) * Length();
  size_t piece = size_t(std::ranges::upper_bound(_lengths, way) - _lengths.begin());
  if (piece == _lengths.size()) return _points.back();
  float part = InverseLerp(_lengths[piece - 1], _lengths[piece], way);
  return Between((float(piece - 1) + part) / Pieces);
}
