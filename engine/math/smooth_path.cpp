/*
 * Measures the curve once, at construction, as a chain of short straight pieces, and then uses the
 * running lengths to turn a fraction of the whole length into a point.
 */
#include "engine/math/smooth_path.hpp"

#include <algorithm>
#include <stdexcept>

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
  // Finds the first running length beyond `way`. As entry 0 is 0, the index is at least 1. At the
  // full length, or with a single point, there is none and the last point is returned.
  size_t piece = size_t(std::ranges::upper_bound(_lengths, way) - _lengths.begin());
  if (piece == _lengths.size()) return _points.back();
  float part = InverseLerp(_lengths[piece - 1], _lengths[piece], way);
  return Between((float(piece - 1) + part) / Pieces);
}
