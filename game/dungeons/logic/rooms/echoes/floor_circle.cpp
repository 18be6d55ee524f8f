/*
 * Spaces points evenly round a circle, and joins neighbouring points that are on the floor into
 * lines of indices.
 */
#include "game/dungeons/logic/rooms/echoes/floor_circle.hpp"

#include <algorithm>
#include <numeric>

#include "engine/math/scalar.hpp"

std::vector<Vec3> FloorCircle::Points(Vec3 centre, float radius, int count) {
  constexpr float Lift = 0.05f;  // above the floor
  std::vector<Vec3> points;
  for (int i = 0; i < count; ++i) {
    const float angle = float(i) * 2 * Pi / float(count);
    points.push_back(centre + Vec3(std::sin(angle) * radius, Lift, std::cos(angle) * radius));
  }
  return points;
}

std::vector<std::vector<int>> FloorCircle::Runs(const std::vector<bool>& onFloor) {
  const int count = int(onFloor.size());
  const int gap = int(std::ranges::find(onFloor, false) - onFloor.begin());
  // Without a gap the ring repeats index 0 at its end, so that the line closes.
  if (gap == count) {
    std::vector<int> ring(size_t(count) + 1);
    std::iota(ring.begin(), ring.end(), 0);
    ring.back() = 0;
    return {ring};
  }
  std::vector<std::vector<int>> runs;
  std::vector<int> run;
  for (int i = 1; i <= count; ++i) {  // once round the circle, from the gap back to it
    const int point = (gap + i) % count;
    if (onFloor[size_t(point)]) {
      run.push_back(point);
      continue;
    }
    // A single point makes no line.
    if (run.size() >= 2) runs.push_back(run);
    run.clear();
  }
  return runs;
}
