/*
 * Samples a path through points at even steps and turns the samples into smooth curves, so that
 * later lookups need nothing but these curves. Bake gives each sample a slope taken from its
 * neighbours. BakedPath::At then reads position, forward and up separately and builds the rotation
 * from the last two.
 */
#include "engine/math/baked_path.hpp"

#include "engine/math/smooth_path.hpp"

namespace {
Vec3 At(const std::array<Curve, 3>& curves, float place) {
  return {curves[0](place), curves[1](place), curves[2](place)};
}

// Smooth curves through the values, which are spread evenly over the places from 0 to 1.
std::array<Curve, 3> Bake(const std::vector<Vec3>& values, CurveEnd end) {
  std::array<Curve, 3> curves;
  constexpr float Vec3::* Axes[]{&Vec3::X, &Vec3::Y, &Vec3::Z};
  // Divides below, so at least two values are needed; Through passes nine or more.
  const size_t last = values.size() - 1;
  for (size_t axis = 0; axis < 3; ++axis) {
    curves[axis].Before = curves[axis].After = end;
    for (size_t i = 0; i <= last; ++i) {
      size_t before = i > 0 ? i - 1 : i, after = i < last ? i + 1 : i;
      // Slopes are per unit of place. With nine values, two neighbours that differ by 0.5 give 0.5
      // * 8 / 2 = 2; at the ends the difference spans one step, not two.
      float slope = (values[after].*Axes[axis] - values[before].*Axes[axis]) * float(last) / float(after - before);
      curves[axis].Keys.push_back({float(i) / float(last), values[i].*Axes[axis], slope, slope});
    }
  }
  return curves;
}
}  // namespace

Pose BakedPath::At(float place) const {
  return {::At(Position, place), Quat::Look(::At(Forward, place), ::At(Up, place))};
}

BakedPath BakedPath::Through(const std::vector<Vec3>& points, Vec3 up) {
  constexpr size_t KeysBetween = 8;
  SmoothPath path(points);
  const size_t steps = std::max<size_t>(points.size() - 1, 1) * KeysBetween;
  std::vector<Vec3> positions, forwards, ups;
  for (size_t i = 0; i <= steps; ++i) {
    auto at = [&](float step) { return path.At(step / float(steps)); };
    positions.push_back(at(float(i)));
    forwards.push_back(Normalized(at(float(i) + 0.1f) - at(float(i) - 0.1f)));
    ups.push_back(up);
  }
  CurveEnd end = points.front() == points.back() ? CurveEnd::Repeat : CurveEnd::Hold;
  return {Bake(positions, end), Bake(forwards, end), Bake(ups, end), path.Length()};
}
