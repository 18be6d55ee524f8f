/*
 * Measures a ferry's route as a chain of flat points, each with its length from the first.
 * LeadThrough replaces the whole route, and must get at least one point before the other two
 * methods are used, since they read the ends of the lists.
 */
#include "game/dungeons/ferry/hewn_cave_ferry_route.hpp"

void HewnCaveFerryRoute::LeadThrough(const std::vector<Ref<Transform>>& points) {
  _points.clear();
  _lengths.clear();
  for (const auto& point : points) {
    const Vec3 next = Flat(point->Position());
    _lengths.push_back(_points.empty() ? 0 : _lengths.back() + Distance(_points.back(), next));
    _points.push_back(next);
  }
}

float HewnCaveFerryRoute::LengthTo(int point) const {
  return _lengths[size_t(std::clamp(point, 0, int(_lengths.size()) - 1))];
}

Vec3 HewnCaveFerryRoute::At(float metres) const {
  constexpr float shortest = 0.0001f;
  const auto end = std::ranges::lower_bound(_lengths, metres);
  if (end == _lengths.begin()) return _points.front();
  if (end == _lengths.end()) return _points.back();
  const size_t i = size_t(end - _lengths.begin());
  const float length = _lengths[i] - _lengths[i - 1];
  // With lengths 0, 4 and 10, 7 metres gives i = 2 and a share of (7 - 4) / 6 = 0.5. A tiny
  // segment goes straight to its end, which avoids dividing by almost zero.
  return Lerp(_points[i - 1], _points[i], length > shortest ? (metres - _lengths[i - 1]) / length : 1);
}
